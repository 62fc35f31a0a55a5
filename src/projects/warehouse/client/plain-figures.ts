import { HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { tap } from 'rxjs';
import { roundQuantity } from '../records/quantities';
import { asFlag, asNumber, asText, type Reading } from '../records/readings';

/** What is counted, compared or set, as against codes, which may read like numbers as well. */
const fields: [Reading, ...names: string[]][] = [
  [asNumber, 'quantity', 'openQty', 'totalQty', 'fromQty', 'toQty', 'allocatedQty', 'convertedQty'],
  [asNumber, 'csQty', 'plQty', 'mpQty', 'daysToExpire'],
  // What rows are ordered by.
  [asNumber, 'pickSeq', 'waveId', 'trailerRuns'],
  [asFlag, 'allowOverReceiving', 'useQuickCheckIn', 'allowQuickPutaway', 'autoAssignLPN', 'groupPutaway'],
  [asFlag, 'manuallyBuildLPN', 'allowBuildLPN', 'showEach', 'split', 'trackSerialNum', 'trackQrCode'],
  [asFlag, 'batchActive', 'lotActive', 'manufactureDateActive', 'expirationDateActive', 'agingDateActive'],
  [asFlag, 'active1', 'active2', 'active3', 'active4'],
  [asFlag, 'verifyItem', 'verifyLocation', 'verifyQuantity', 'verifyLpn', 'verifyCartPos'],
  [asText, 'assignedUser', 'fromLoc', 'toLoc', 'fromTransitLoc', 'containerCode'],
];

const readings = new Map(fields.flatMap(([read, ...names]) => names.map(name => [name, read] as const)));

/** An id may be too long to be counted in fractions. */
const isFraction = (value: unknown): value is number => typeof value === 'number' && !Number.isInteger(value);

const isObject = (value: unknown): value is Record<string, unknown> => !!value && typeof value === 'object';

/** In place: a reply belongs to whoever has asked. */
function makePlain(record: Record<string, unknown>): void {
  // A long reply holds thousands of lists, and each takes ten times as long by its keys.
  if (Array.isArray(record) && record.every(isObject)) return record.forEach(makePlain);
  // The fastest way through the thousands of names of a long reply.
  for (const key in record) {
    const given = record[key];
    if (isObject(given)) makePlain(given);
    else {
      const value = readings.get(key)?.(given) ?? given;
      if (isFraction(value)) record[key] = roundQuantity(value);
      else if (value !== given) record[key] = value;
    }
  }
}

/**
 * Some servers write their figures as text, so that "0" is not nothing, "10" comes before "9", and "36" and "12" add up
 * to "3612". Others calculate in binary fractions: 8.4 less 4.2 comes as 4.199999999999999. Yes and no have as many forms.
 * All records pass here, so that nobody who shows, adds or compares their fields has to think of it.
 */
export const plainFigures: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    tap(event => {
      if (event instanceof HttpResponse && request.responseType === 'json' && isObject(event.body))
        makePlain(event.body);
    }),
  );
