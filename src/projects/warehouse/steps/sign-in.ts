import type { ServerOption } from '@core/state/app-config';
import type { FlowTools } from './flow-tools';
import type { LoginRequest } from '../records';

export interface WarehouseOption {
  value: string;
  description: string;
  /** One Enter takes it. */
  selected?: true;
}

export interface LoginPayload {
  serverOption: ServerOption;
  loginName: string;
  password: string;
  /** "ldap", or "*" for the server's own accounts. */
  authType: string;
  /** Until the operator has chosen one, that in which his login has expired. */
  currentWarehouse?: WarehouseOption;
}

/** Signs the operator in and answers the warehouses that are open to him. */
export async function signIn(
  { serverOption, loginName, password, authType, currentWarehouse }: LoginPayload,
  { base, art }: FlowTools,
  extra?: Partial<LoginRequest>,
): Promise<WarehouseOption[]> {
  const responseBody = await base.doLogin({
    authType: authType === '*' ? '' : authType,
    username: loginName,
    password,
    customer: serverOption.extended?.customerId,
    ...extra,
  });
  const vyxEncode = await base.createVyxEncode();
  const { client, token } = await base.checkLoginStatus({ responseBody });
  // The list of warehouses is the first request that is signed with what the context holds.
  await art.setContextValues({
    obj: { $loginUser: { loginName, password, client, token }, $serverOption: serverOption, vyxEncode },
  });
  const warehouses = await base.checkWarehouseList({ responseBody: await base.getWarehouseList() });
  return warehouses.map(({ code, name }) => ({
    value: code,
    description: name,
    ...(code === currentWarehouse?.value && { selected: true }),
  }));
}

/** Takes the chosen warehouse and opens the operator's records on this device. No work on the floor needs them. */
export async function enterWarehouse(
  { currentWarehouse, loginName }: LoginPayload,
  { user, storage, tryTo }: FlowTools,
): Promise<void> {
  user.warehouse = currentWarehouse;
  const open = storage.init({ options: { duration: 7 } });
  await tryTo(open.then(() => storage.archive({ loginName })));
}
