/** The `code` of every reply envelope. */
export enum ReturnCode {
  SUCCESS = 0,
  ERROR = 1,
}

/** The reply envelope of the warehouse server, the phone shell, the socket worker and every in-app event. */
export class ResponseMessage<T = unknown> {
  constructor(
    readonly code: ReturnCode,
    readonly msg?: string,
    readonly data?: T,
  ) {}

  static onSuccess<T>(msg?: string, data?: T): ResponseMessage<T> {
    return new ResponseMessage(ReturnCode.SUCCESS, msg, data);
  }

  static onMsg(msg?: string): ResponseMessage<never> {
    return new ResponseMessage<never>(ReturnCode.ERROR, msg);
  }

  static onError(failure?: unknown): ResponseMessage<never> {
    return ResponseMessage.onMsg(errorText(failure));
  }
}

/** Servers write the code as a number or as its text; an empty text is a broken reply, not a success. */
export function isSuccess(code: unknown): boolean {
  return code === ReturnCode.SUCCESS || code === String(ReturnCode.SUCCESS);
}

/** Says why something did not work by a translation key and the values that it names. */
export class Failure extends Error {
  constructor(
    key?: string | null,
    readonly values?: object,
  ) {
    super(key ?? '');
  }
}

/**
 * The server has answered and will not do it. After any other failure nobody knows what it has done: the reply
 * may have got lost on its way back.
 */
export class Refusal extends Failure {}

/** Nothing has come from the server itself: there is no line, or something on the way has answered in its place. */
export class Unanswered extends Error {}

const isText = (value: unknown): boolean =>
  typeof value === 'number' || (typeof value === 'string' && value !== '');

/** What a failure says, as its translation key: `FailureTexts` has it in the operator's words. */
export function failureKey(failure?: unknown): string {
  const message = (failure as { message?: unknown } | undefined)?.message;
  return String([message, failure].find(isText) ?? 'Unknown error');
}

/** The same with its values filled in, for the log and for whoever gets the text alone. */
export function errorText(failure?: unknown): string {
  const key = failureKey(failure);
  const values = failure instanceof Failure && failure.values;
  return values ? key.replace(/{{(\w+)}}/g, (_, name) => String(Reflect.get(values, name) ?? '')) : key;
}
