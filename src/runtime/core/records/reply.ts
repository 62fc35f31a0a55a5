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
    key?: string,
    readonly values?: object,
  ) {
    super(key);
  }
}

/**
 * The server has answered and will not do it. After any other failure nobody knows what it has done: the reply
 * may have got lost on its way back.
 */
export class Refusal extends Failure {}

/** Nothing has come from the server itself: there is no line, or something on the way has answered in its place. */
export class Unanswered extends Error {}

/** The text of a failure as it was thrown: `FailureTexts` has it in the operator's words. */
export function errorText(failure?: unknown): string {
  const message = (failure as { message?: unknown } | undefined)?.message;
  if (typeof message === 'string' && message) return message;
  return typeof failure === 'string' && failure ? failure : 'Unknown error';
}
