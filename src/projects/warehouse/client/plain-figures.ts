import { HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { readDecimal } from '@core/input/value-checks';
import { tap } from 'rxjs';
import { roundQuantity } from '../records/quantities';

/** An id may be too long to be counted in fractions. */
const isFraction = (value: unknown): value is number => typeof value === 'number' && !Number.isInteger(value);

/** What is counted with, as against codes, which may read like numbers as well. */
const figures = [
  ...(['quantity', 'openQty', 'totalQty', 'fromQty', 'toQty', 'allocatedQty', 'convertedQty'] as const),
  ...(['csQty', 'plQty', 'mpQty', 'daysToExpire'] as const),
];

/** In place: a reply belongs to whoever has asked. */
function makePlain(record: Record<string, unknown>): void {
  for (const figure of figures)
    if (typeof record[figure] === 'string') record[figure] = readDecimal(record[figure]) ?? record[figure];
  const values = Object.values(record);
  // Names are read only where there is something to round: a long reply has thousands of them.
  if (values.some(isFraction))
    for (const [key, value] of Object.entries(record))
      if (isFraction(value)) record[key] = roundQuantity(value);
  for (const value of values)
    if (value && typeof value === 'object') makePlain(value as Record<string, unknown>);
}

/**
 * Some servers write their figures as text, so that "0" is not nothing, and "36" and "12" add up to "3612". Others
 * calculate in binary fractions: 8.4 less 4.2 comes as 4.199999999999999. All records pass here, so that nobody who
 * shows, adds or compares a quantity has to think of it.
 */
export const plainFigures: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    tap(event => {
      if (event instanceof HttpResponse && event.body && request.responseType === 'json')
        makePlain(event.body as Record<string, unknown>);
    }),
  );
