/*
 * Runs the data service against Angular's HTTP testing controller: a test sets `backEnd`, starts a
 * call, catches its request and, where the answer matters, flushes one. The tests cover when
 * address and headers are read, how security headers combine with own ones, and the two file
 * methods.
 */
import { HttpHeaders, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { FlowMessage } from '../records/flow-message';
import { AppState } from '../state/app-state';
import { DataService, type DataBackEnd } from './data-service';

const message = new FlowMessage({ user: 'anna' });
let service: DataService;
let server: HttpTestingController;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslateService()],
  });
  service = TestBed.inject(DataService);
  server = TestBed.inject(HttpTestingController);
});

// Fails a test that has sent a request it did not expect.
afterEach(() => server.verify());

it('asks and counts at the server of now, with the headers of the one who asks', async () => {
  let host = 'a';
  service.backEnd = {
    // A getter, so that changing `host` between two calls proves that no address is kept.
    get baseUrl() {
      return `http://${host}/find/`;
    },
    headerBuilder: ({ payload }, body) => ({ 'X-User': `${payload.user}${body}` }),
  };
  // Not awaited yet: the promise settles only after the request has been caught and flushed below.
  const rows = service.doQuickFind(message, 1, { sql: 'S' });
  const first = server.expectOne({ method: 'POST', url: 'http://a/find/query' });
  expect([first.request.body, first.request.headers.get('X-User')]).toEqual([{ sql: 'S' }, 'anna1']);
  first.flush({ code: 0, data: [{ id: 1 }] });
  expect(await rows).toEqual([{ id: 1 }]);

  host = 'b';
  const count = service.doQuickFindCount(message, 1, { sql: 'S' });
  server.expectOne('http://b/find/count').flush({ code: 1, msg: 'No access' });
  await expect(count).rejects.toThrow('No access');
});

const own = { 'X-User': 'anna', Authorization: 'None' };

// The two forms take different branches in `headersFor`: a map is spread, an `HttpHeaders` is
// extended name by name.
it.each([
  ['map', own],
  ['header set', new HttpHeaders(own)],
])('lays the security headers over a %s of its back end', (_, headers) => {
  TestBed.inject(AppState).loginUser = { loginName: 'a', password: 'b', client: '', token: '' };
  service.buildSecurityHeaders = true;
  service.backEnd = { headerBuilder: () => headers };
  // No answer is flushed, since only the request counts here.
  void service.doQuickFind(message, {}, {});
  const sent = server.expectOne('/query').request.headers;
  // `getAll` shows that the own "None" is replaced, not joined by a second value; YTpi is Base64
  // for a:b.
  expect([sent.get('X-User'), sent.getAll('Authorization')]).toEqual(['anna', ['Basic YTpi']]);
});

// The second row shows that `queryUrl` goes before the base address and that an empty text reads
// as null.
it.each<[DataBackEnd, string, string, unknown]>([
  [{ httpMethod: 'Json', baseUrl: '/stock/' }, '/stock', '[1]', [1]],
  [{ httpMethod: 'Json', baseUrl: '/stock', queryUrl: '/rows' }, '/rows', '', null],
  [{ httpMethod: 'Text', baseUrl: '/stock' }, '/stock', 'in stock', 'in stock'],
])('reads a file that cannot count: %j', async (backEnd, address, text, result) => {
  service.backEnd = backEnd;
  const read = service.doQuickFind(message, {}, {});
  server.expectOne(address).flush(text);
  expect(await read).toEqual(result);
  await expect(service.doQuickFindCount(message, {}, {})).rejects.toThrow('Function not supported.');
});
