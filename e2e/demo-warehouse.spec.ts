/*
 * Talks to the demo server over plain HTTP, without a browser, and checks what it books and what
 * it refuses. `signIn` logs in and returns a `call` that signs every request; `findLine` and
 * `goodsOf` turn a line of a receipt into the goods for a check-in. Most tests then follow one
 * quantity through several calls, so their steps depend on each other and on the stock that the
 * server starts with.
 */
import { request } from 'node:http';
import { deployment } from '@core/state/deployment';
import type { ReceiptDetail } from '@projects/warehouse/records';
import { signRequest } from '@projects/warehouse/client/signing';
import type { DemoServer } from '../demo/server';
import { expect, test } from './test';

/** Signs in and speaks to the server as the terminal does; `headers` forges some of them. */
async function signIn(demo: DemoServer, username: string, warehouse = 'W1') {
  // Gives the parsed body whatever the status is, so a refusal arrives as an ordinary reply; only
  // a broken connection or a body that is no JSON rejects. Without a `body` none is sent, as a GET
  // requires.
  const send = async (method: string, path: string, headers: Record<string, string>, body?: unknown) => {
    const sent = {
      method,
      headers: { 'Content-Type': 'application/json', ...headers },
      body: JSON.stringify(body),
    };
    return (await fetch(demo.url + path, sent)).json();
  };
  const { session } = await send(
    'POST',
    '/rest/auth/login',
    {},
    { authType: 'ldap', username, password: 'demo', customer: 'NORTH' },
  );
  let sent = Date.now();
  return {
    token: session.token as string,
    call: (method: string, path: string, body?: unknown, headers: Record<string, string> = {}) => {
      // Counts up from the time of the login instead of asking the clock, so two calls within one
      // millisecond still differ.
      const time = String(++sent);
      // `/api/quickFind/query` is signed as `/api/quickFind`, any other path without its query.
      // The cut is at the first "?", so a second one inside a value does no harm.
      const signedPath = path.startsWith('/api/quickFind') ? '/api/quickFind' : path.split('?')[0];
      const signed = {
        'X-User': username,
        'X-Client': session.client,
        'X-Token': session.token,
        'x-params': JSON.stringify({ warehouse }),
        'X-T': time,
        'X-V': signRequest(deployment.signingKey, signedPath, time, session.token),
      };
      // The forged headers come last and replace the real ones, while the signature stays the one
      // made for the real token.
      return send(method, path, { ...signed, ...headers }, body);
    },
  };
}

type Operator = Awaited<ReturnType<typeof signIn>>;

/**
 * The item has to be on the receipt, otherwise there is no line to return.
 */
async function findLine({ call }: Operator, receiptCode: string, itemCode: string): Promise<ReceiptDetail> {
  const { data } = await call('POST', '/wms/vk/receiving/getReceipt', { receiptCode, showReceiptDetail: 1 });
  return data.find((line: ReceiptDetail) => line.itemCode === itemCode);
}

/**
 * Takes over only what identifies the line, whose own `id` becomes `receiptDetailId`; the rest is
 * the same for all goods.
 */
function goodsOf(line: ReceiptDetail, quantity: number) {
  const { receiptId, receiptCode, warehouseCode, companyCode, itemCode, itemName } = line;
  const origin = {
    receiptId,
    receiptCode,
    warehouseCode,
    companyCode,
    itemCode,
    itemName,
    receiptDetailId: line.id,
  };
  return { ...origin, fromLocation: 'RECV-01', quantity, inventorySts: 'GOOD', lot: '20261201' };
}

/**
 * For `toEqual`: the message may say more than `text`, but the reply may hold nothing besides
 * these two fields.
 */
const refusal = (text: string) => ({ code: 1, msg: expect.stringContaining(text) });

test('goods that come in are no longer open, until their check-in is cancelled', async ({ demo }) => {
  const chen = await signIn(demo, 'l.chen');
  const line = await findLine(chen, 'R1001', 'A-10442');
  const receive = (quantity: number) =>
    chen.call('POST', '/wms/vk/checkIn/confirm', {
      container: goodsOf(line, quantity),
      prefId: 11,
      serialNums: [],
    });
  const openQty = async () =>
    (await chen.call('GET', `/wms/vk/receiving/getReceiptDetail/${line.id}`)).openQty;

  // 300 are open at first, so 120 leave 180, and 181 is just one too many.
  const { code, data } = await receive(120);
  expect(code).toBe(0);
  expect(await openQty()).toBe(180);
  expect(await receive(181)).toEqual({ code: 1, msg: 'Only 180 of A-10442 are still to come' });

  const { data: containers } = await chen.call('GET', `/wms/vk/receiving/container/${line.id}`);
  // The 120 pieces are counted as one PL.
  expect(containers).toMatchObject([
    { id: data.containerId, containerCode: data.containerCode, convertedQty: 1, convertedQtyUm: 'PL' },
  ]);
  await chen.call('POST', '/wms/vk/receiving/cancelCheckIn', [data.containerId]);
  // Back to the full 300, which also shows that the refused 181 have booked nothing.
  expect(await openQty()).toBe(300);
});

test('nobody works under a false name, in a foreign warehouse or with a worn-out login', async ({ demo }) => {
  const chen = await signIn(demo, 'l.chen');
  const berger = await signIn(demo, 'm.berger');
  const preferences = (headers?: Record<string, string>) =>
    chen.call('GET', '/wms/vk/checkIn/pref', undefined, headers);

  // The honest call comes first, so that each refusal below is due to the one header that is
  // forged.
  expect(await preferences()).toHaveLength(1);
  expect(await preferences({ 'X-V': 'A'.repeat(17) })).toEqual(refusal('signature'));
  // A valid token, but sent under the name of another user. The refusal names the owner, not the
  // signature.
  expect(await preferences({ 'X-Token': berger.token })).toEqual(refusal('somebody else'));
  // The warehouse is not part of what is signed, so this signature still holds and the refusal has
  // to come from the rights of the user.
  expect(await preferences({ 'x-params': '{"warehouse":"W2"}' })).toEqual(refusal('W2 is not yours'));

  demo.expireLogins();
  expect(await preferences()).toEqual(refusal('登录超时'));
});

test('a quick find shows goods of the own warehouse only, whatever it asks for', async ({ demo }) => {
  const find = async ({ call }: Operator, list?: object[]) => {
    const nodePath = 'VelkorNextBase.KVR.query:ReceiptContainerQuery';
    // Without a list, `conditions` is undefined and drops out of the JSON.
    const conditions = list && { ReadonlyPointCut: { op: 'AND', list } };
    return call('POST', '/api/quickFind/query', {
      nodePath,
      sql: 'SELECT * FROM receipt_container',
      conditions,
    });
  };
  const lpn = { name: 'containerCode', op: '=', value: 'LPN1001' };

  const north = await signIn(demo, 'm.berger', 'W1');
  const east = await signIn(demo, 'm.berger', 'W2');
  // The SQL asks for every column, yet the row must hold nothing but its `id`.
  expect((await find(north, [lpn])).data).toEqual([{ id: expect.any(Number) }]);
  expect((await find(east, [lpn])).data).toEqual([]);
  // The condition names W1, but the login works in W2, and that decides.
  expect((await find(east, [{ name: 'warehouseCode', op: '=', value: 'W1' }])).data).toEqual([]);
  expect((await find(east)).data).toEqual([]);
  expect(await find(north, [{ name: 'password', op: '=', value: 'x' }])).toEqual(refusal('no condition'));
});

test('a container goes to its place once its putaway task is given up', async ({ demo }) => {
  const chen = await signIn(demo, 'l.chen');
  const { data } = await chen.call('GET', '/wms/vk/putaway/getReceiptContainerByLpn?lpn=LPN1001');
  // With "Short" the call goes to `quickPutawayShort`, which may leave a part in the container.
  const putAway = (qty: number, short = '') =>
    chen.call('POST', `/wms/vk/putaway/quickPutaway${short}`, {
      containerId: data.container.id,
      locationCode: 'B-02-01',
      qty,
    });

  expect(await putAway(48)).toEqual(refusal('putaway task'));
  await chen.call('POST', '/wms/inbound/checkIn/unlocate', [data.container.id]);
  // 12 of 48 leave 36. So 48 is then too much, 36 is exactly the rest, and another 36 finds the
  // container put away.
  expect(await putAway(12, 'Short')).toMatchObject({ code: 0 });
  expect(await putAway(48)).toEqual(refusal('holds 36'));
  expect(await putAway(36)).toMatchObject({ code: 0 });
  expect(await putAway(36)).toEqual(refusal('already been put away'));
});

test('a container is found by an LPN with a "?"', async ({ demo }) => {
  const chen = await signIn(demo, 'l.chen');
  const { containers } = demo.warehouse('W1').receiving;
  const container = containers.find(({ containerCode }) => containerCode === 'LPN1001')!;
  // Renames the container directly in the stock of the running server, as no call is needed for
  // it.
  container.containerCode = 'LPN?1';
  const { data } = await chen.call('GET', '/wms/vk/putaway/getReceiptContainerByLpn?lpn=LPN?1');
  expect(data.container.id).toBe(container.id);
});

test('a reply can get lost before or after the goods are booked', async ({ demo }) => {
  const chen = await signIn(demo, 'l.chen');
  const line = await findLine(chen, 'R1001', 'A-10443');
  const receive = () =>
    chen.call('POST', '/wms/vk/checkIn/confirm', {
      container: goodsOf(line, 10),
      prefId: 11,
      serialNums: [],
    });

  // The caller sees the same broken connection both times. Cut before the booking, 96 stay open;
  // cut after it, 10 are booked and 86 are left.
  for (const [cut, openQty] of [
    ['before', 96],
    ['after', 86],
  ] as const) {
    // Holds for one request: it is set anew in each round, and the last call below goes through
    // without taking it back.
    demo.fail('/wms/vk/checkIn/confirm', { cut });
    await expect(receive()).rejects.toThrow();
    expect((await findLine(chen, 'R1001', 'A-10443')).openQty).toBe(openQty);
  }
  expect(await receive()).toMatchObject({ code: 0 });
});

test('the controls obey no web page from elsewhere', async ({ demo }) => {
  // Node's own `request` sends `Host` and `Origin` as they are given here. The body of the reply
  // is discarded, as only the status counts.
  const statusFor = (headers: Record<string, string>) =>
    new Promise(answered =>
      request(`${demo.url}/demo/reseed`, { method: 'POST', headers }, reply =>
        answered(reply.resume().statusCode),
      ).end(),
    );
  const callers: Record<string, string>[] = [
    {},
    { Origin: demo.url },
    { Origin: 'http://example.org' },
    { Host: 'example.org' },
  ];
  // The results keep the order of `callers`: no origin and the server's own pass, a foreign origin
  // or a foreign host does not.
  expect(await Promise.all(callers.map(statusFor))).toEqual([200, 200, 403, 403]);
});

test('the address root leads to the terminal, and its query goes along', async ({ demo }) => {
  for (const query of ['', '?shell=phone', '?lane=3'])
    expect((await fetch(`${demo.url}/${query}`)).url).toBe(`${demo.url}/android_asset/www/${query}`);
});
