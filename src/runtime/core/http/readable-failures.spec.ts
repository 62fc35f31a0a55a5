/*
 * Fails one request through the interceptor on a fake backend and checks both what its caller gets
 * and what is logged.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { Logger } from '../logger';
import { readableFailures } from './readable-failures';

it('logs status and path of a failed request, and nothing of what it carried', async () => {
  const error = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([readableFailures])),
      provideHttpClientTesting(),
      { provide: Logger, useValue: { error } },
    ],
  });
  // Subscribing sends the request, so this comes before `expectOne` looks for it.
  const reply = firstValueFrom(
    TestBed.inject(HttpClient).post(
      'http://wms/rest/auth/login?key=k',
      { password: 'p' },
      { headers: { 'X-Token': 't' } },
    ),
  );
  TestBed.inject(HttpTestingController)
    .expectOne(() => true)
    .flush('secret', { status: 401, statusText: 'No' });
  await expect(reply).rejects.toThrow('The server reports an error');
  // The whole list is compared, so a second log call, the host, `key=k` or the reply's `secret`
  // would fail here.
  expect(error.mock.calls).toEqual([['401 POST /rest/auth/login']]);
});
