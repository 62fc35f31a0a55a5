import { HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { readDecimal } from '@core/input/value-checks';
import { tap } from 'rxjs';
import { roundQuantity } from '../records/quantities';

/** An id may be too long to be counted in fractions. */
const isFraction = (value: unknown): value is number => typeof value === 'number' && !Number.isInteger(value);

/** What is counted with, as against codes, which may read like numbers as well. */
const figures = new Set([
  ...['quantity', 'openQty', 'totalQty', 'fromQty', 'toQty', 'allocatedQty', 'convertedQty'],
  ...['csQty', 'plQty', 'mpQty', 'daysToExpire'],
  // What rows are ordered by.
  ...['pickSeq', 'waveId', 'trailerRuns'],
  // What is set or not set.
  ...['allowOverReceiving', 'useQuickCheckIn', 'allowQuickPutaway', 'autoAssignLPN', 'groupPutaway'],
  ...['manuallyBuildLPN', 'allowBuildLPN', 'showEach', 'split', 'trackSerialNum', 'trackQrCode'],
  ...['batchActive', 'lotActive', 'manufactureDateActive', 'expirationDateActive', 'agingDateActive'],
  ...['active1', 'active2', 'active3', 'active4', 'recordItemSizeWeight', 'collectCsQty'],
  ...['verifyItem', 'verifyLocation', 'verifyQuantity', 'verifyLpn', 'verifyCartPos'],
]);

/** In place: a reply belongs to whoever has asked. */
function makePlain(record: Record<string, unknown>): void {
  // The fastest way through the thousands of names of a long reply.
  for (const key in record) {
    const value = record[key];
    if (typeof value === 'string') {
      if (figures.has(key)) record[key] = readDecimal(value) ?? value;
    } else if (isFraction(value)) record[key] = roundQuantity(value);
    else if (value && typeof value === 'object') makePlain(value as Record<string, unknown>);
  }
}

/**
 * Some servers write their figures as text, so that "0" is not nothing, "10" comes before "9", and "36" and "12" add up
 * to "3612". Others calculate in binary fractions: 8.4 less 4.2 comes as 4.199999999999999. All records pass here, so
 * that nobody who shows, adds or compares a figure has to think of it.
 */
export const plainFigures: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    tap(event => {
      if (event instanceof HttpResponse && event.body && request.responseType === 'json')
        makePlain(event.body as Record<string, unknown>);
    }),
  );
