import { HttpErrorResponse, HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, tap } from 'rxjs';
import { Logger } from '../logger';
import { Unanswered } from '../records/reply';

/** How gateways, proxies and their logins say that a request has not got through. */
const NOT_THROUGH = [401, 407, 408, 429, 502, 503, 504, 511];

/** A page in place of the text that was asked for, of which only drawings are markup. */
const PAGE = /^\s*<(?!svg)[a-z!?]/i;

/** A request that gets no proper reply fails with words for the operator; status and path go to the log. */
export const readableFailures: HttpInterceptorFn = (request, next) => {
  const logger = inject(Logger);
  return next(request).pipe(
    tap(reply => {
      if (request.responseType === 'text' && reply instanceof HttpResponse && PAGE.test(String(reply.body)))
        throw new HttpErrorResponse({ status: reply.status });
    }),
    catchError(({ status }: HttpErrorResponse) => {
      logger.error(`${status} ${request.method} ${new URL(request.url, document.baseURI).pathname}`);
      // A good status with an unreadable reply comes from something on the way, such as the sign-in of a Wi-Fi.
      if (status < 300) throw new Unanswered('No answer from the server');
      throw new (NOT_THROUGH.includes(status) ? Unanswered : Error)('The server reports an error');
    }),
  );
};
