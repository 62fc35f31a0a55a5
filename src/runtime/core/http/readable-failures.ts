import type { HttpErrorResponse, HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, throwError } from 'rxjs';
import { Logger } from '../logger';

/** A request that gets no proper reply fails with words for the operator; status and path go to the log. */
export const readableFailures: HttpInterceptorFn = (request, next) => {
  const logger = inject(Logger);
  return next(request).pipe(
    catchError(({ status }: HttpErrorResponse) => {
      logger.error(`${status} ${request.method} ${new URL(request.url, document.baseURI).pathname}`);
      // A good status with an unreadable reply comes from something on the way, such as the sign-in of a Wi-Fi.
      return throwError(() => (status < 300 ? 'No answer from the server' : 'The server reports an error'));
    }),
  );
};
