import type { HttpInterceptorFn } from '@angular/common/http';
import { catchError, throwError } from 'rxjs';

/** A request that gets no proper reply fails with words for the operator; the web view's own name addresses. */
export const readableFailures: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    catchError(({ status }) =>
      // A good status with an unreadable reply comes from something on the way, such as the sign-in of a Wi-Fi.
      throwError(() => (status < 300 ? 'No answer from the server' : 'The server reports an error')),
    ),
  );
