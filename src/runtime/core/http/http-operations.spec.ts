/*
 * Drives `HttpOperations` through Angular's testing backend, so that a request can be inspected
 * and then answered, refused or left hanging by hand. A test starts a call without awaiting it,
 * claims the request from `server`, flushes an answer and only then awaits the result. The
 * interceptor `readableFailures` is part of the setup, so the error texts expected here are those
 * that callers get. The tests of headers, reply envelopes and addresses call their methods
 * directly and send nothing.
 */
import { HttpEventType, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AppMessageReceiver, type ReceiverEvent } from '../events/message-receiver';
import { Logger } from '../logger';
import { Refusal } from '../records/reply';
import { AppConfig } from '../state/app-config';
import { AppState } from '../state/app-state';
import { Cookies } from './cookies';
import { HttpOperations } from './http-operations';
import { readableFailures } from './readable-failures';

let http: HttpOperations;
let server: HttpTestingController;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([readableFailures])), provideHttpClientTesting()],
  });
  http = TestBed.inject(HttpOperations);
  server = TestBed.inject(HttpTestingController);
  // Many of these requests are meant to fail.
  vi.spyOn(TestBed.inject(Logger), 'error').mockReturnValue();
});

// Fails a test that leaves a request unclaimed, so even a test that wants no answer has to take
// its request with `expectOne` or `match`.
afterEach(() => server.verify());

const sent = { q: 1 };
const BROKEN = 'The server reports an error';

// The third column tells the two kinds of result apart: "body" for methods that unwrap the reply
// with `bodyOf`, "reply" for those that hand on status and headers as well.
it.each([
  ['GET', 'json', 'reply', () => http.doGet('/w', sent)],
  ['GET', 'text', 'body', () => http.doGetText('/w', sent)],
  ['GET', 'arraybuffer', 'body', () => http.doGetArrayBuffer('/w', sent)],
  ['GET', 'blob', 'body', () => http.doGetBlob('/w', sent)],
  ['OPTIONS', 'json', 'reply', () => http.doOptions('/w', sent)],
  ['POST', 'json', 'reply', () => http.doPost('/w', sent)],
  ['POST', 'text', 'reply', () => http.doPostText('/w', sent)],
  ['POST', 'arraybuffer', 'reply', () => http.doPostArrayBuffer('/w', sent)],
  ['POST', 'blob', 'reply', () => http.doPostBlob('/w', sent)],
  ['PUT', 'json', 'reply', () => http.doPut('/w', sent)],
  ['DELETE', 'json', 'reply', () => http.doDelete('/w', sent)],
])('%s of %s takes the cookies along and answers the %s', async (method, type, answer, call) => {
  // Awaiting here would hang, since the promise settles only after the flush below. The request
  // itself is already out, because `firstValueFrom` subscribes at once.
  const result = call();
  const request = server.expectOne(({ url }) => url === '/w');
  const { responseType, withCredentials, urlWithParams, body } = request.request;
  expect([request.request.method, responseType, withCredentials]).toEqual([method, type, true]);
  // `sent` travels in the query for GET and OPTIONS and in the body for the others.
  expect([urlWithParams, body]).toEqual(/GET|OPTIONS/.test(method) ? ['/w?q=1', null] : ['/w', sent]);
  const data = { json: [1], text: 'x', arraybuffer: new ArrayBuffer(1), blob: new Blob(['x']) }[type]!;
  request.flush(data);
  expect(await result).toEqual(
    answer === 'body' ? data : expect.objectContaining({ status: 200, body: data }),
  );
});

it.each(['doGet', 'doPost', 'doUpload'] as const)('%s takes null for no headers', operation => {
  void http[operation]('/w', sent, null);
  expect(server.expectOne(({ url }) => url === '/w').request.headers.keys()).toEqual([]);
});

it("passes the browser's cache by while an equal request hangs, failed ones included", async () => {
  // `match` takes the requests it returns off the open list, so each call sees just its own. The
  // catch keeps the 502 below from becoming an unhandled rejection.
  const ask = (q: number) => {
    const reply = http.doGet('/w', { q }).catch(() => undefined);
    const [request] = server.match(() => true);
    return { reply, request, cache: request.request.cache };
  };
  const hanging = ask(1);
  // The calls run from left to right while the first stays unanswered: q=1 is open, so its repeats
  // get "no-store", whereas q=2 is another question and uses the cache.
  expect([hanging, ask(1), ask(2), ask(1)].map(({ cache }) => cache)).toEqual([
    undefined,
    'no-store',
    undefined,
    'no-store',
  ]);
  hanging.request.flush(null, { status: 502, statusText: 'Bad Gateway' });
  // The question is struck off in `finally`, which runs before this promise settles; asking again
  // without the wait would still find it open.
  await hanging.reply;
  expect(ask(1).cache).toBeUndefined();
});

// Null and undefined are dropped from the query, but 0 is a value and stays.
it('asks only for what is there', () => {
  void http.doGet('/w', { zone: 'A', lot: undefined, owner: null, qty: 0 });
  server.expectOne('/w?zone=A&qty=0');
});

// A body that is no record gives an empty form, and an absent body gives no form at all, though
// the multipart header is taken out in both cases.
it.each([
  ['multipart/form-data', { a: 1 }, 'form a=1'],
  ['multipart/form-data', 'text', 'form '],
  ['multipart/form-data', undefined, undefined],
  ['application/json', { a: 1 }, { a: 1 }],
])('sends %s of %o as %o', (type, body, expected) => {
  // The odd letter case shows that the header is found whatever its case. The map is built anew
  // for each row because the call deletes the multipart entry from it.
  const headers = { 'content-Type': type, 'X-User': 'ann' };
  void http.doPost('/w', body, headers);
  const { request } = server.expectOne('/w');
  // Stays `false` for a body that is no form. An empty form gives "", which is why the next line
  // compares with `false` strictly.
  const form = request.body instanceof FormData && [...request.body].map(pair => pair.join('=')).join('&');
  expect(form === false ? (request.body ?? undefined) : `form ${form}`).toEqual(expected);
  expect(request.headers.has('Content-Type')).toBe(type === 'application/json');
  expect(request.headers.get('X-User')).toBe('ann');
});

it('deletes with an empty record when there is nothing to say', () => {
  void http.doDelete('/w');
  expect(server.expectOne('/w').request.body).toEqual({});
});

it.each([
  ['no network', 0, 'No answer from the server'],
  ['a broken server', 502, 'The server reports an error'],
])('tells the operator of %s without addresses', async (_, status, text) => {
  const result = http.doPost('/w', {});
  const request = server.expectOne('/w');
  request.error(new ProgressEvent('error'), { status });
  await expect(result).rejects.toThrow(text);
});

// A code of 1 makes a `Refusal` with the server's text. An empty or missing code makes a plain
// `Error`, so that callers can tell a refusal from a reply that says nothing reliable. A null body
// passes with status 200 alone.
it.each([
  ['data of a success', { status: 200, body: { code: 0, data: [1] } }, [1]],
  ['data of a success written as text', { status: 200, body: { code: '0', data: 2 } }, 2],
  ['nothing of an empty success', { status: 200, body: null }, null],
  ['the server text', { status: 200, body: { code: 1, msg: 'MSG_INBD_0003' } }, new Refusal('MSG_INBD_0003')],
  ['no refusal of a broken reply', { status: 200, body: { code: '', data: 1 } }, new Error(BROKEN)],
  ['no refusal of a reply without code', { status: 200, body: [] }, new Error(BROKEN)],
  ['an error of no reply', { status: 204, body: null }, new Error('Empty response')],
])('reads %s out of a reply', (_, reply, expected) => {
  const read = () => http.handleResponseBody(reply);
  if (expected instanceof Error) expect(read).toThrow(expected);
  else expect(read()).toEqual(expected);
});

// What decides is how the text begins: a page's doctype or a script is refused, even after an XML
// declaration and a comment. Markup as such is let through, also a label with an html element
// further in.
it.each([
  ['\n<!DOCTYPE html><html></html>', false],
  ['<script>location = "http://wifi/login"</script>', false],
  ['<?xml version="1.0"?>\n<!-- Wi-Fi --><!DOCTYPE html PUBLIC "-//W3C//DTD XHTML 1.0 Strict//EN">', false],
  ['<?xml version="1.0"?><!-- Pallet --><label><html/></label>', true],
  ['<b>Wear gloves</b>', true],
  ['<svg xmlns="http://www.w3.org/2000/svg"></svg>', true],
  ['<%- data.LPN %>', true],
])('tells the sign-in page of a Wi-Fi from the text that was asked for: %s', async (text, isTaken) => {
  const reply = http.doGetText('/w').catch(({ message }) => message);
  server.expectOne('/w').flush(text);
  expect(await reply).toBe(isTaken ? text : 'No answer from the server');
});

// The rows follow the order of the branches: a session wins over everything, then name and
// password when no authentication is configured or its type is Basic, then the token for JWT. An
// authentication without a type adds only `X-APP`. "YW5uOg==" is "ann:" in Base64, the password
// being empty.
it.each<[string, Record<string, string>, { type?: string } | null, object]>([
  ['a session', { SESSION: 's-1', token: 't-1' }, { type: 'JWT' }, { 'X-SESSION': 's-1' }],
  ['name and password', { token: 't-1' }, null, { Authorization: 'Basic YW5uOg==' }],
  ['name and password when asked to', {}, { type: 'Basic' }, { Authorization: 'Basic YW5uOg==' }],
  ['a token', { token: 't-1' }, { type: 'JWT' }, { Authorization: 'Bearer t-1' }],
  ['nothing without a token of its own', { 'vantor-token': 't-2' }, { type: 'JWT' }, {}],
  ['nothing where only the messages log in', { token: 't-1' }, {}, {}],
])('signs in to back ends with %s', (_, cookies, authentication, expected) => {
  vi.spyOn(TestBed.inject(Cookies), 'getCookie').mockImplementation(name => cookies[name] ?? '');
  TestBed.inject(AppState).loginUser = { loginName: 'ann', password: '', client: '', token: '' };
  Object.assign(TestBed.inject(AppConfig), {
    authentication,
    applicationId: 'Terminal',
    applicationVersion: '1.2.6',
  });
  const own = { 'X-User': 'ann' };
  // The given map itself is filled and returned, hence `toBe`.
  expect(http.buildSecurityHeaders(own)).toBe(own);
  expect(own).toEqual({ 'X-User': 'ann', 'X-APP': '[Terminal@1.2.6]', ...expected });
});

// "ö" fits into one byte and is sent as F6, not as the two bytes of UTF-8. The Chinese name does
// not fit, so the whole login is encoded as UTF-8 before Base64.
it.each([
  ['Jörg', 'Basic SvZyZzp4'],
  ['李伟', 'Basic 5p2O5LyfOng='],
])('signs in to back ends as %s', (loginName, expected) => {
  TestBed.inject(AppState).loginUser = { loginName, password: 'x', client: '', token: '' };
  expect(http.buildSecurityHeaders()).toHaveProperty('Authorization', expected);
});

it('tells how far an upload has come', async () => {
  const heard: number[] = [];
  const tell = ({ response }: ReceiverEvent) => void heard.push(response.data.percent);
  TestBed.inject(AppMessageReceiver).addCorrelationListener('u-1', tell, null);
  const photos = [new File(['a'], 'a.png'), new File(['b'], 'b.png')];
  // An input without a choice gives an empty `FileList`, which adds no field to the form; compare
  // `lot`, whose null is sent as "".
  const { files } = Object.assign(document.createElement('input'), { type: 'file' });
  const headers = { 'Content-Type': 'multipart/form-data' };
  const result = http.doUpload(
    '/w',
    { correlationId: 'u-1', photos, files, raw: new Blob(['c']), qty: 2, lot: null },
    headers,
  );
  const upload = server.expectOne('/w');
  const fields = [...(upload.request.body as FormData)].map(([key, value]) => [
    key,
    value instanceof File ? value.name : value,
  ]);
  expect(fields).toEqual([
    ['correlationId', 'u-1'],
    ['photos', 'a.png'],
    ['photos', 'b.png'],
    ['raw', 'raw'],
    ['qty', '2'],
    ['lot', ''],
  ]);
  expect(upload.request.headers.has('Content-Type')).toBe(false);
  // 50 of 200 is told as 25 percent. The next event has no total, so no percentage can be worked
  // out and nothing is told.
  upload.event({ type: HttpEventType.UploadProgress, loaded: 50, total: 200 });
  upload.event({ type: HttpEventType.UploadProgress, loaded: 60 });
  upload.flush({ code: 0 });
  expect((await result).body).toEqual({ code: 0 });
  await vi.waitFor(() => expect(heard).toEqual([25]));
});

it.each([
  ['an upload', () => http.doUpload('/w', {}), 'Too large'],
  ['a download', () => http.doDownload('/w'), new Blob(['Too large'])],
])('hands on what the server says to %s that it refuses', async (_, send, error) => {
  // The refusal of a download arrives as a `Blob`, since that is the response type asked for, and
  // is handed on unread as `error`.
  const result = send();
  server.expectOne('/w').flush(error, { status: 413, statusText: 'Content Too Large' });
  await expect(result).rejects.toMatchObject({ message: 'The server reports an error', status: 413, error });
});

it.each([
  ['saves', 'label', ['label.zpl']],
  ['does not save an empty', '', []],
])('%s downloaded file', async (_, content, expected) => {
  const saved: string[] = [];
  Object.assign(URL, { createObjectURL: () => 'blob:1', revokeObjectURL: () => undefined });
  // Needs a `function` with its own `this` to read the file name from the link that was clicked.
  // An empty file never gets as far as a link, yet the call still answers 0.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(this.download);
  });
  const result = http.doDownload('/w', {}, 'label.zpl');
  server.expectOne('/w').flush(new Blob([content]));
  expect(await result).toBe(0);
  expect(saved).toEqual(expected);
  expect(document.querySelector('a')).toBeNull();
});

// Null counts as absent for scheme, port and relative path, which fall back to "http", 80 and
// nothing. Without a host the path comes back unchanged, with no slash before it.
it.each([
  [{ host: 'wms', port: 8080, scheme: 'https', relative: '/r' }, 'https://wms:8080/r/x'],
  [{ host: 'wms' }, 'http://wms:80/x'],
  [{ host: 'wms', port: null, scheme: null, relative: null }, 'http://wms:80/x'],
  [{}, 'x'],
])('reaches a server with %o at %s', (settings, address) => {
  expect(http.buildUrl({ settings: settings as never }, 'x')).toBe(address);
});
