import { later } from '@core/events/timing';
import { isSuccess } from '@core/records/reply';
import { deployment } from '@core/state/deployment';
import { hasLoginExpired } from '../warehouse/client/failures';
import type { Call } from '../warehouse/client/operation';
import type { LoginReply, LoginSession, WarehouseRow } from '../warehouse/records';
import { signRequest } from '../warehouse/client/signing';

export function checkLoginStatus({ responseBody: reply }: { responseBody: LoginReply | null }): LoginSession {
  if (!reply?.session || !isSuccess(reply.code)) throw new Error(reply?.msg);
  return reply.session;
}

export function checkWarehouseList({
  responseBody,
}: {
  responseBody: WarehouseRow[] | null | undefined;
}): WarehouseRow[] {
  return responseBody ?? [];
}

/** Makes the function that signs the requests of this sign-in. */
export const createVyxEncode = (_: void) => (path: string, time: string, token: string) =>
  signRequest(deployment.signingKey, path, time, token);

/**
 * Signs the operator out when the message's recorded failure says that the login has expired. It answers
 * at once, so that the failure is on screen before the login page is.
 */
export function checkSingleLoginError(_body: unknown, { message, service }: Call): false {
  const { flowService, appConfig, appState } = service;
  const { loginUser } = appState;
  if (hasLoginExpired(message.error))
    later(() => {
      flowService.exitFlow();
      later(() => appState.loginUser === loginUser && flowService.doLogout(), appConfig.shortInfoDuration);
    }, appConfig.minuteDuration);
  return false;
}
