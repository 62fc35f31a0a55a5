/*
 * Checks which requests the two warehouse services send and what they make of the replies, with
 * Angular's HTTP testing backend in place of a server. Each test calls `setUp` for fresh services,
 * a signed-in context and a mocked flow service. It then starts an operation, takes its request
 * with `sent` and, where the outcome matters, answers it with `flush`. An operation that sends a
 * request may be awaited only after that answer, or the test would hang. The tables in `offered`
 * hold the expected calls, which the first test compares with the operations listed in each
 * `rest`.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FlowService } from '@core/flow/flow-service';
import { FlowMessage } from '@core/records/flow-message';
import type { OpenRecord } from '@core/records/open';
import { AppState } from '@core/state/app-state';
import { provideTranslateService } from '@ngx-translate/core';
import { operations as demoWarehouse } from '../../../../demo/warehouse/operations';
import { rest as orlendRest } from '../../OrlendReceivingNextHandset/operations';
import { OrlendReceivingNextHandsetService } from '../../OrlendReceivingNextHandset/service';
import { rest as baseRest } from '../../VelkorNextBase/operations';
import { VelkorNextBaseService } from '../../VelkorNextBase/service';
import { expiredLogin } from './expired-login';

/** What the server offers: operation, verb and path. Every id is 15 and the operator is "anna". */
const offered = {
  base: `
    ping OPTIONS
    doLogin POST /rest/auth/login
    getWarehouseList GET /wms/vk/login/getWarehouseList/anna
    getReceiptContainerByLpn GET /wms/vk/putaway/getReceiptContainerByLpn
    confirmDirectPutaway POST /wms/vk/putaway/quickPutaway
    quickPutawayShort POST /wms/vk/putaway/quickPutawayShort
    getOpenPickingTaskDetail POST /wms/vk/pick/getTaskByTaskCode
    confirmPickingTaskDetail PUT /wms/vk/pick/picking/execute
    confirmPartialPickingTaskDetail PUT /wms/vk/pick/picking/partialExecute
    assignTaskHeader POST /wms/vk/pick/assign/anna
    getPickingTaskDetailById POST /wms/vk/pick/getTaskDetailById
    getPutawayTaskDetailById GET /wms/vk/putaway/getTaskDetail/15
    getPutawayPreferences GET /wms/vk/putaway/pref
    getOpenPutawayTaskDetail POST /wms/vk/putaway/getTaskByTaskCode
    confirmPutawayTaskDetail POST /wms/vk/putaway/confirm
    confirmShort POST /wms/vk/putaway/confirmShort
    getCheckInPreferences GET /wms/vk/checkIn/pref
    getReceipt POST /wms/vk/checkIn/getReceipt
    getReceiptDetailById GET /wms/vk/checkIn/getReceiptDetail/15
    confirmCheckIn POST /wms/vk/checkIn/confirm
    cancelCheckIn POST /wms/vk/receiving/cancelCheckIn
    getPickingPreferences GET /wms/vk/pick/pref
    getOpenPickingTaskDetailByCart POST /wms/rf/pick/getTaskByCartCode
    getOpenPutawayTaskDetailByCart POST /wms/rf/pick/getTaskByCartCode
    groupTask POST /wms/rf/pick/groupTask
    getReplenishmentPreferences GET /wms/vk/replenishment/pref
    confirmReplPickTaskDetail POST /wms/vk/replenishment/confirmPick
    confirmReplPutawayTaskDetail POST /wms/vk/replenishment/confirmPutaway
    getOpenReplenishmentTaskDetail POST /wms/vk/replenishment/getRmts
    getReplPickingTaskDetailById POST /wms/vk/replenishment/findPickTaskDetailsByDetailId
    getReplPutawayTaskDetailById POST /wms/vk/replenishment/getPutawayTask
    getReplPutawayTaskDetailByLPN POST /wms/vk/replenishment/getPutawayTaskByLpn
    transfer POST /wms/vk/invQuery/transfer
    validateItemMeasure PUT /wms/vk/inventory/item/measure/validate
    updateByCode POST /wms/config/item/updateByCode
    checkSerialNumberWhenRec POST /wms/vk/serialNumber/checkSerialNumberWhenRec
    checkInboundSerialNumberWhenShip POST /wms/vk/serialNumber/checkInboundSerialNumberWhenShip
    acquireTask PUT /wms/vk/pick/acquireTask
    overridePutaway POST /wms/rf/putaway/override
    unlocate POST /wms/inbound/checkIn/unlocate`,
  orlend: `
    getReceiptContainersByDetailId GET /wms/vk/receiving/container/15
    getReceipt POST /wms/vk/receiving/getReceipt
    getReceiptInContainer POST /wms/vk/receiving/getReceiptInContainer
    getReceiptDetailById GET /wms/vk/receiving/getReceiptDetail/15
    findUserCompanyList GET /wms/vk/pick/findUserCompanyList
    findReplenishmentTaskCompanyList GET /wms/vk/pick/findReplenishmentTaskCompanyList
    findUserShipmentList GET /wms/vk/pick/findUserShipmentList
    findUserPickingShipmentList GET /wms/vk/pick/findUserPickingShipmentList
    findUserGroupedShipmentList GET /wms/vk/pick/findUserGroupedShipmentList
    findUserGroupedPickingShipmentList GET /wms/vk/pick/findUserGroupedPickingShipmentList
    findUserLoadList GET /wms/vk/pick/findUserLoadList
    findPickingTaskOnShipment GET /wms/vk/pick/findPickingTaskOnShipment
    findPickingTaskOnLoad GET /wms/vk/pick/findPickingTaskOnLoad
    acquireTask PUT /wms/vk/pick/acquireTask
    getPickingTaskDetailById GET /wms/vk/pick/getPickingTaskDetailById/15
    putTaskOnTransitLocation PUT /wms/vk/pick/putTaskOnTransitLocation
    executeReplenishmentTaskDetail PUT /wms/vk/pick/replenishment/execute`,
};

/** Whether the demo warehouse answers the call of a row. */
const isAnswered = (row: string) => {
  const call = row.slice(row.indexOf(' ') + 1);
  return call in demoWarehouse || call.replace(/[^/]+$/, '*') in demoWarehouse;
};

/**
 * Operations are looked up by a name known only at run time, hence `Reflect.get`. The lookup loses
 * the receiver, so `call` has to hand the service back as `this`.
 */
const callOn = (service: object, operation: string, message: FlowMessage, body: unknown): Promise<unknown> =>
  Reflect.get(service, operation).call(service, message, body);

/**
 * Must agree with the `settings` in `setUp`: they leave out `secure`, so `serverAddress` gives
 * plain http.
 */
const SERVER = 'http://wms.test:8080';

/**
 * Builds the services with the real interceptor for expired logins but a mocked flow service, so
 * that tests can see whether it is told to leave a flow or log out.
 */
function setUp() {
  const flowService = { doInvocation: vi.fn(), exitFlow: vi.fn(), doLogout: vi.fn(), showError: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([expiredLogin])),
      provideHttpClientTesting(),
      provideTranslateService(),
      { provide: FlowService, useValue: flowService },
    ],
  });
  // The same object that the services read, so a test can change the login or the server after
  // `setUp` and the next request shows it.
  const { context } = TestBed.inject(AppState);
  // The services are made with `new`, not by the injector, so they need an injection context for
  // any `inject` call during construction.
  const services = TestBed.runInInjectionContext(() => ({
    base: new VelkorNextBaseService(),
    orlend: new OrlendReceivingNextHandsetService(),
  }));
  // An operation that a service starts through the flow ends up at the base service, whichever
  // service asked. The node path has the form "node:operation", and only the part after the colon
  // is used.
  flowService.doInvocation.mockImplementation((nodePath: string, message: FlowMessage, body: unknown) =>
    callOn(services.base, nodePath.split(':')[1], message, body),
  );
  Object.assign(context, {
    $serverOption: {
      settings: { host: 'wms.test', port: 8080 },
      extended: { customerId: 'DB1', vyxVersion: '7' },
    },
    $loginUser: {
      loginName: 'anna',
      password: 'secret',
      client: 'C',
      token: 't-1',
      warehouse: { value: 'W1', description: 'One' },
    },
    // Joins its arguments readably, so that X-V shows just what was signed. It is also a new
    // function for each `setUp`: the last time signed is kept per function, so no test pushes on
    // the clock of another.
    vyxEncode: (path: string, time: string, token: string) => `${path}|${time}|${token}`,
  });
  // Carries the id 15 as well, in line with the paths in `offered`.
  const message = new FlowMessage<OpenRecord>({ receiptDetail: { id: 15 } });
  const http = TestBed.inject(HttpTestingController);
  /** The one request that has gone out. */
  const sent = async () => {
    // Lets pending promise steps run first, since an operation may send its request a step after
    // it was called. `expectOne` then fails on none or several, and takes the match off the open
    // list, so the next call sees only the next request.
    await Promise.resolve();
    return http.expectOne(() => true);
  };
  return { ...services, context, flowService, message, http, sent };
}

it.each([
  ['base', baseRest],
  ['orlend', orlendRest],
] as const)('asks the server for each operation of "%s" where it offers it', async (name, rest) => {
  // Picks the service by the name in the table, so that `offered`, `rest` and the service belong
  // together.
  const { [name]: service, message, sent } = setUp();
  // The dot stops at a line's end, so each match is one row without its indent. "ping OPTIONS"
  // matches too, as the path may be empty.
  const rows = offered[name].match(/\w+ [A-Z]+.*/g)!;
  const asked: string[] = [];
  for (const operation of Object.keys(rest)) {
    // Left without an answer, as only the request counts. The body names the id in two ways
    // because operations differ in which key they read.
    void callOn(service, operation, message, { id: 15, taskDetailId: 15 });
    const { request } = await sent();
    // `trim` is for "ping": with no path left after the server's address, its row would end in a
    // space and miss "ping OPTIONS".
    asked.push(`${operation} ${request.method} ${request.url.replace(SERVER, '')}`.trim());
  }
  // Comparing what is left over with an empty list makes a failure name the rows that nobody asked
  // for.
  expect(rows.filter(row => !asked.includes(row))).toEqual([]);
  // What has come since needs no row here.
  expect(asked.filter(row => !rows.includes(row) && !isAnswered(row))).toEqual([]);
});

it('signs a request for the path that it takes', async () => {
  // Only the date stands still; timers and promises run as usual. A signer that has not signed
  // before takes the clock's time unchanged, so X-T is exactly 1700000000000.
  vi.useFakeTimers({ now: 1700000000000, toFake: ['Date'] });
  const { base, message, sent } = setUp();
  const line = base.getReceiptDetailById(message, { id: 15 });
  const request = await sent();
  // The id goes into the path and, this being a GET, the body goes into the query as well. X-V
  // below covers the path alone.
  expect(request.request.urlWithParams).toBe(`${SERVER}/wms/vk/checkIn/getReceiptDetail/15?id=15`);
  expect(request.request.withCredentials).toBe(true);
  const { headers } = request.request;
  // A list of pairs rather than an object, so that the order of the headers is compared too.
  expect(headers.keys().map(name => [name, headers.get(name)])).toEqual([
    ['X-vyxVersion', '7'],
    ['X-device', 'browser'],
    ['Content-Type', 'application/json'],
    ['Accept', 'application/json'],
    ['X-User', 'anna'],
    ['X-DB', 'DB1'],
    ['X-Client', 'C'],
    ['X-Token', 't-1'],
    ['x-params', '{"warehouse":"W1"}'],
    ['X-T', '1700000000000'],
    ['X-V', '/wms/vk/checkIn/getReceiptDetail/15|1700000000000|t-1'],
  ]);
  // The reply wraps its record in `data` beside the code 0; the caller gets the record alone.
  request.flush({ code: 0, data: { id: 15, openQty: 3 } });
  expect(await line).toEqual({ id: 15, openQty: 3 });
});

it('sends names in any script, and those in Latin-1 as they are', async () => {
  const { base, context, message, sent } = setUp();
  const headersFor = async (name: string) => {
    Object.assign(context.$loginUser!, { loginName: name, warehouse: { value: name, description: '' } });
    context.$serverOption!.extended!.customerId = name;
    // Nobody answers this request, so a late rejection is caught here instead of surfacing as
    // unhandled.
    void base.getCheckInPreferences(message).catch(() => undefined);
    const { headers } = (await sent()).request;
    return ['X-User', 'X-DB', 'x-params'].map(header => headers.get(header));
  };
  // "ö" is U+00F6, below U+0100, so the text goes unchanged and even its "%" stays bare.
  expect(await headersFor('Jörg 5%')).toEqual(['Jörg 5%', 'Jörg 5%', '{"warehouse":"Jörg 5%"}']);
  const encoded = '%E6%9D%8E%205%25';
  // One sign beyond Latin-1 has the whole name encoded, so here "%" becomes "%25". In the JSON
  // header only that sign is escaped: the doubled backslash in this literal is a single one in the
  // header.
  expect(await headersFor('李 5%')).toEqual([encoded, encoded, '{"warehouse":"\\u674e 5%"}']);
});

it('signs an operator in by what he has typed, without a token or a warehouse', async () => {
  const { base, message, sent } = setUp();
  const serverOption = { settings: {}, extended: { customerId: 'DB2' } };
  // What the payload says wins over the context, which still holds "anna" and the customer "DB1".
  Object.assign(message.payload, { serverOption, loginName: 'li/../wei' });

  const refused = base.doLogin(message, { authType: '', username: 'li', password: 'x', customer: 'DB2' });
  const login = await sent();
  // No version, as the chosen server names none, and none of the headers that prove a session, as
  // a login is not signed.
  expect(login.request.headers.keys()).toEqual(['X-device', 'Content-Type', 'Accept', 'X-User', 'X-DB']);
  expect(login.request.headers.get('X-User')).toBe('li/../wei');
  login.flush({ code: 1, msg: 'Wrong password' });
  // A refused login still resolves, with the reply as it came; it is `checkLoginStatus` that turns
  // it into an error.
  const responseBody = await refused;
  await expect(base.checkLoginStatus(message, { responseBody })).rejects.toThrow('Wrong password');
  // The pattern demands an empty message. An empty string would not do, since `toThrow` looks for
  // a part of the message and any message contains it.
  await expect(base.checkLoginStatus(message, { responseBody: null })).rejects.toThrow(/^$/);

  message.payload.loginName = 'anna';
  const list = base.getWarehouseList(message);
  const warehouses = await sent();
  expect(warehouses.request.headers.has('X-Token')).toBe(true);
  // The context still has the warehouse "W1", but it is left out until the operator has chosen
  // one.
  expect(warehouses.request.headers.has('x-params')).toBe(false);
  warehouses.flush([{ code: 'W1', name: 'One' }]);
  expect(await list).toEqual([{ code: 'W1', name: 'One' }]);
});

// "+" and "@" stay as they are, while a typed "%40" becomes "%2540", so that it is not read as
// "@". Slashes, backslashes, "?" and "#" must be escaped, or they would end or split the path's
// last part.
it.each([
  ['max+1@firm.com', 'max+1@firm.com'],
  ['李 a%40b', '%E6%9D%8E%20a%2540b'],
  ['../a\\b?c#d;e\t ', '..%2Fa%5Cb%3Fc%23d%3Be%09%20'],
])('signs the operator name "%s" as it is, and keeps it within its part of the path', async (name, part) => {
  const { base, context, message, sent } = setUp();
  const sign = vi.fn(() => 'signature');
  context.vyxEncode = sign;
  context.$loginUser!.loginName = name;
  void base.getWarehouseList(message).catch(() => undefined);
  const { request } = await sent();
  // As a browser sends it.
  expect(new URL(request.urlWithParams).href).toBe(`${SERVER}/wms/vk/login/getWarehouseList/${part}`);
  // The signature covers the name as typed, not its escaped form in the address.
  expect(sign).toHaveBeenCalledWith(`/wms/vk/login/getWarehouseList/${name}`, expect.any(String), 't-1');
});

// Escaping cannot help here: URL parsers treat "%2e%2e" like "..", so the path would lose a part.
// The call has to fail before anything is sent.
it.each(['.', '..'])('asks nothing for an operator named "%s", who would leave the path', async name => {
  const { base, context, message, http } = setUp();
  context.$loginUser!.loginName = name;
  await expect(base.getWarehouseList(message)).rejects.toThrow('Unknown error');
  http.verify();
});

it('does not take a refusal for a record', async () => {
  const { orlend, message, sent } = setUp();
  const line = orlend.getReceiptDetailById(message, { id: 15 });
  // `flush` answers with status 200 unless told otherwise, so the refusal shows only in the body.
  // The error both rejects the call and stays on the message.
  (await sent()).flush({ code: 1, msg: 'No such line' });
  await expect(line).rejects.toThrow('No such line');
  expect(message.error).toEqual(new Error('No such line'));
});

it('takes a record that has a code of its own', async () => {
  const { base, message, sent } = setUp();
  const line = base.getPutawayTaskDetailById(message, { taskDetailId: 15 });
  // Here `code` is a text that belongs to the record, so the reply comes through whole.
  (await sent()).flush({ id: 15, code: 'T-15' });
  expect(await line).toEqual({ id: 15, code: 'T-15' });
});

it('signs the operator out when the login has expired, but not for any other failure', async () => {
  vi.useFakeTimers();
  const { base, orlend, flowService, message, sent } = setUp();
  const receipt = orlend.getReceipt(message, { receiptCode: 'R1', showReceiptDetail: 1 });
  (await sent()).flush({ code: 1, msg: 'Receipt is closed' });
  await expect(receipt).rejects.toThrow('Receipt is closed');
  // Longer than both waits below together, so a sign-out set off by this refusal would have shown
  // by now.
  await vi.advanceTimersByTimeAsync(1000);
  expect(flowService.exitFlow).not.toHaveBeenCalled();

  const container = base.getReceiptContainerByLpn(message, { lpn: 'L1' });
  // The code is 1 as in the refusal before; the text is what marks an expired login.
  (await sent()).flush({ code: 1, msg: '用户登录超时，请重新登录' });
  await expect(container).rejects.toThrow('登录超时');
  // Leaving the flow comes first and logging out follows later, so the two are checked at separate
  // times.
  await vi.advanceTimersByTimeAsync(50);
  expect(flowService.exitFlow).toHaveBeenCalledOnce();
  expect(flowService.doLogout).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(500);
  expect(flowService.doLogout).toHaveBeenCalledOnce();
});

it('signs nobody out for a login that ended before, however late that shows', async () => {
  vi.useFakeTimers();
  const { base, context, flowService, message, sent } = setUp();
  const next = { ...context.$loginUser!, loginName: 'm.berger', token: 't-2' };
  // `reply` runs after the request has left and before its answer arrives, which is when the login
  // may change hands.
  const expire = async (reply: () => void) => {
    const preferences = base.getPickingPreferences(message);
    const request = await sent();
    reply();
    request.flush({ code: 1, msg: '登录超时' });
    await expect(preferences).rejects.toThrow('登录超时');
  };
  // The request went out under the old login, so its expiry must not touch the operator who has
  // signed in since.
  await expire(() => (context.$loginUser = next));
  await vi.advanceTimersByTimeAsync(1000);
  expect(flowService.exitFlow).not.toHaveBeenCalled();

  await expire(() => undefined);
  await vi.advanceTimersByTimeAsync(100);
  // The flow has been left but the logout is still pending. The copy has the same name and token,
  // so only its being another object marks it as a new login, and that has to stop the logout.
  context.$loginUser = { ...next };
  await vi.advanceTimersByTimeAsync(1000);
  expect(flowService.exitFlow).toHaveBeenCalledOnce();
  expect(flowService.doLogout).not.toHaveBeenCalled();
});

it('sends nothing for an operator who has signed out', async () => {
  const { base, context, flowService, message, http } = setUp();
  delete context.$loginUser;
  // The failure comes as a rejection, before the flow or the server hears of the call.
  await expect(base.cancelCheckIn(message, [7])).rejects.toThrow('Not signed in');
  expect(flowService.doInvocation).not.toHaveBeenCalled();
  http.verify();
});
