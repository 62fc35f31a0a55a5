import { later } from '@core/events/timing';
import { isSuccess } from '@core/records/reply';
import type { LoginUser } from '@core/state/app-state';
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

/** The sign-ins that are being ended: in these seconds every other reply says once more that they have expired. */
const ending = new WeakSet<LoginUser>();

/**
 * Signs the operator out when the message's recorded failure says that the login has expired. It answers at once, so
 * that what has failed can say so first. Not every read does, and nobody shall stand at the login page without a word.
 */
export function checkSingleLoginError(_body: unknown, { message, service }: Call): false {
  const { flowService, appConfig, appState } = service;
  const { loginUser } = appState;
  if (!loginUser || ending.has(loginUser) || !hasLoginExpired(message.error)) return false;
  const whileSignedIn = (act: () => void) => () => appState.loginUser === loginUser && act();
  ending.add(loginUser);
  later(() => ending.delete(loginUser), appConfig.errorDuration);
  later(
    whileSignedIn(() => {
      flowService.exitFlow();
      void flowService.showError(message, { error: message.error });
      later(
        whileSignedIn(() => {
          loginUser.hasExpired = true;
          flowService.doLogout();
        }),
        appConfig.shortInfoDuration,
      );
    }),
    appConfig.minuteDuration,
  );
  return false;
}
