import { HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { tap } from 'rxjs';
import { roundQuantity } from '../records/quantities';

/** An id may be too long to be counted in fractions. */
const isFraction = (value: unknown): value is number => typeof value === 'number' && !Number.isInteger(value);

/** In place: a reply belongs to whoever has asked. */
function round(record: Record<string, unknown>): void {
  const values = Object.values(record);
  // Names are read only where there is something to round: a long reply has thousands of them.
  if (values.some(isFraction))
    for (const [key, value] of Object.entries(record))
      if (isFraction(value)) record[key] = roundQuantity(value);
  for (const value of values) if (value && typeof value === 'object') round(value as Record<string, unknown>);
}

/**
 * Servers calculate in binary fractions, too: 8.4 less 4.2 comes as 4.199999999999999. All records pass here, so that
 * nobody who shows or compares a quantity has to think of it.
 */
export const roundedNumbers: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    tap(event => {
      if (event instanceof HttpResponse && event.body && request.responseType === 'json')
        round(event.body as Record<string, unknown>);
    }),
  );
