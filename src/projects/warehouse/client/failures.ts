import { Unanswered, errorText } from '@core/records/reply';

/** The warehouse server says it in these words alone. */
export const hasLoginExpired = (failure: unknown): boolean => errorText(failure).includes('登录超时');

/** Makes do without what the server will never answer. What it may answer another time goes on failing. */
export function ifTurnedDown<R>(failure: unknown, instead: R): R {
  if (failure instanceof Unanswered || hasLoginExpired(failure)) throw failure;
  return instead;
}
