import { HttpErrorResponse, HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, tap } from 'rxjs';
import { Logger } from '../logger';
import { Unanswered } from '../records/reply';

/** How gateways, proxies and their logins say that a request has not got through. */
const NOT_THROUGH = [401, 407, 408, 429, 502, 503, 504, 511];

/** A whole page in place of a text, which may be markup itself. Not all pages begin with `<html>`. */
const PAGE = /^(\s|<\?[^>]*>|<!--((?!-->)[^])*-->)*<(!doctype html|html|head|body|meta|title|script)\b/i;

/**
 * A request that gets no proper reply fails with words for the operator, and with the reply for whoever judges it;
 * only status and path go to the log.
 */
export const readableFailures: HttpInterceptorFn = (request, next) => {
  const logger = inject(Logger);
  return next(request).pipe(
    tap(reply => {
      if (request.responseType === 'text' && reply instanceof HttpResponse && PAGE.test(String(reply.body)))
        throw new HttpErrorResponse({ status: reply.status });
    }),
    catchError(({ status, headers, error }: HttpErrorResponse) => {
      logger.error(`${status} ${request.method} ${new URL(request.url, document.baseURI).pathname}`);
      // A good status with an unreadable reply comes from something on the way, such as the sign-in of a Wi-Fi.
      const text = status < 300 ? 'No answer from the server' : 'The server reports an error';
      const isLost = status < 300 || NOT_THROUGH.includes(status);
      throw Object.assign(new (isLost ? Unanswered : Error)(text), { status, headers, error });
    }),
  );
};
