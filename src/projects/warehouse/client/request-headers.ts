import { mapValues, pickBy } from 'es-toolkit/object';
import type { ServerOption } from '@core/state/app-config';
import type { AppContext } from '@core/state/app-state';

/** The server an operator has chosen, without a "/" at its end. */
export function serverAddress({ $serverOption }: AppContext): string {
  const { secure, host, port } = $serverOption!.settings;
  return `${secure ? 'https' : 'http'}://${host}:${port}`;
}

/** While an operator signs in, the flow's payload says who asks, and no warehouse is chosen. */
export const duringSignIn = (
  context: AppContext,
  {
    serverOption = context.$serverOption,
    loginName = context.$loginUser?.loginName,
  }: { serverOption?: ServerOption; loginName?: string },
): AppContext => ({
  ...context,
  $serverOption: serverOption,
  $loginUser: { ...context.$loginUser!, loginName: loginName!, warehouse: undefined },
});

/** A header holds Latin-1 alone, so any other text goes percent-encoded. */
export const headerText = (text: string): string =>
  /[\u0100-\uffff]/.test(text) ? encodeURIComponent(text) : text;

/** JSON can write such signs in its own way, which every reader of it knows. */
const headerJson = (value: object): string =>
  JSON.stringify(value).replace(
    /[\u0100-\uffff]/g,
    sign => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

/**
 * The headers of every request to the warehouse server, in the order in which it expects them. They say
 * who asks; with a path to sign they prove it too. A header without a value is left out.
 */
export function requestHeaders(context: AppContext, signedPath?: string): Record<string, string> {
  const { $serverOption: server, $loginUser: user } = context;
  const headers = {
    'X-vyxVersion': server?.extended?.vyxVersion,
    'X-device': 'browser',
    'Content-Type': 'application/json',
    Accept: 'application/json',
    'X-User': user?.loginName,
    'X-DB': server?.extended?.customerId,
    ...(signedPath && proofOfSession(context, signedPath)),
  };
  return mapValues(pickBy(headers, Boolean) as Record<string, string>, headerText);
}

/** When each login has signed last. */
const lastSigned = new WeakMap<object, number>();

/** No two requests of a login bear the same time: so a server can tell one that the web view has sent again. */
function timeOfItsOwn(signer: object): string {
  const time = Math.max(Date.now(), (lastSigned.get(signer) ?? 0) + 1);
  lastSigned.set(signer, time);
  return String(time);
}

function proofOfSession({ $loginUser: user, vyxEncode: sign }: AppContext, path: string) {
  if (!user?.token || !sign) throw new Error('Not signed in');
  const [time, token] = [timeOfItsOwn(sign), headerText(user.token)];
  return {
    'X-Client': user.client,
    'X-Token': token,
    'x-params': user.warehouse && headerJson({ warehouse: user.warehouse.value }),
    'X-T': time,
    'X-V': sign(path, time, token),
  };
}
