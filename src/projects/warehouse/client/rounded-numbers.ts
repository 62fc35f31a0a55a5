import { HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { tap } from 'rxjs';
import { roundQuantity } from '../records/quantities';

/** In place: a reply belongs to whoever has asked. */
function round(record: Record<string, unknown>): void {
  for (const key in record) {
    const value = record[key];
    if (typeof value === 'number') {
      // An id may be too long to be counted in fractions.
      if (!Number.isInteger(value)) record[key] = roundQuantity(value);
    } else if (value && typeof value === 'object') round(value as Record<string, unknown>);
  }
}

/**
 * Servers calculate in binary fractions, too: 8.4 less 4.2 comes as 4.199999999999999. All records pass here, so that
 * nobody who shows or compares a quantity has to think of it.
 */
export const roundedNumbers: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    tap(event => {
      if (event instanceof HttpResponse && request.responseType === 'json')
        round(event.body as Record<string, unknown>);
    }),
  );
