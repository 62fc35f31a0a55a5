/*
 * Runs the login flow against scripted services and checks which calls it makes, in which order,
 * and whether the operator ends on the main page. `talkWith` lays a test's own answers over the
 * shared ones, `signIn` starts a login and lets it run, and `FlowTalk` keeps the calls and
 * messages that are compared afterwards. The context is set for real, since the tests read the
 * login back from it.
 */
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '@core/dialogs/dialogs';
import { FlowTalk, type Answers } from '@testing/flow-talk';
import { OrlendReceivingNextHandsetFlow } from './OrlendReceivingNextHandset/flows';
import { VelkorNextHandsetFlow } from './VelkorNextHandset/flows';

const server = {
  settings: { host: 'wms.test', port: 8080 },
  extended: { customerId: 'DB1', vyxVersion: '7' },
};
const session = { client: 'C', token: 't-1' };
/**
 * The shape in which the choice is offered: the `code` and `name` of a listed warehouse become
 * `value` and `description`.
 */
const warehouse = { value: 'W1', description: '一号仓' };

/**
 * An operation without an entry gives undefined, as `getWarehouseList` does: the first test sees
 * that passed on as `responseBody`.
 */
const answers: Answers = {
  'VelkorNextBase.KVR.service:doLogin': { code: 0, session },
  'VelkorNextBase.KVR.service:createVyxEncode': 'signs',
  'VelkorNextBase.KVR.service:checkLoginStatus': session,
  'VelkorNextBase.KVR.service:checkWarehouseList': [{ code: 'W1', name: '一号仓' }],
  'Runtime.pub.util.service:translateChineseToPinyin': [[['yi'], ['hao'], ['cang']]],
  'Runtime.pub.art.service:showSelectionConfirm': warehouse,
};

/** Sets the context for real and scripts everything else. */
function talkWith(scripted: Answers = {}): FlowTalk {
  // The type is spelled out because the initializer refers to `talk` itself. That works as the
  // closure reads it only when the flow sets the context, after the constructor has returned.
  // `scripted` is spread last, so a test can replace any of these answers.
  const talk: FlowTalk = new FlowTalk({
    ...answers,
    'Runtime.pub.art.service:setContextValues': ({ obj }: { obj: object }) =>
      void Object.assign(talk.appState.context, obj),
    // Nobody takes the message away.
    'Runtime.pub.art.service:showError': ({ error, interpolateParams }: Record<string, never>) => {
      void TestBed.inject(Dialogs).showError(error, interpolateParams);
      // Never settles, so whatever awaits the message stays there. A main page that opens all the
      // same has not waited for it.
      return new Promise(() => undefined);
    },
    ...scripted,
  });
  // The array is dropped: the flows are built for the effect of constructing them, in a context
  // where their constructors may call `inject`.
  TestBed.runInInjectionContext(() => [new OrlendReceivingNextHandsetFlow(), new VelkorNextHandsetFlow()]);
  return talk;
}

async function signIn(talk: FlowTalk, authType = '*'): Promise<void> {
  // Not awaited, hence the settling below. An authType of '*' reaches the service as an empty
  // string.
  talk.flowService.doLogin(server, 'anna', 'secret', { authType });
  await talk.settle(1000);
}

/** The main page is on screen once no flow runs any more. */
const isSignedIn = ({ appState }: FlowTalk) => !appState.activeFlowRoute;

it('signs in, asks for the warehouse, prepares the device and opens the main page', async () => {
  const talk = talkWith();
  await signIn(talk);
  // The whole list is compared, so an additional call or another order fails as well. Warehouses
  // are asked for only after the context is set, and the choice is shown even when there is just
  // one to choose.
  expect(talk.calls).toEqual([
    [
      'VelkorNextBase.KVR.service:doLogin',
      { authType: '', username: 'anna', password: 'secret', customer: 'DB1' },
    ],
    ['VelkorNextBase.KVR.service:createVyxEncode', undefined],
    ['VelkorNextBase.KVR.service:checkLoginStatus', { responseBody: { code: 0, session } }],
    [
      'Runtime.pub.art.service:setContextValues',
      {
        obj: {
          $loginUser: { loginName: 'anna', password: 'secret', ...session },
          $serverOption: server,
          vyxEncode: 'signs',
        },
      },
    ],
    ['VelkorNextBase.KVR.service:getWarehouseList', undefined],
    ['VelkorNextBase.KVR.service:checkWarehouseList', { responseBody: undefined }],
    ['Runtime.pub.art.service:showSelectionConfirm', { title: 'Warehouse', options: [warehouse] }],
    ['Runtime.pub.crossplatform.storage.service:init', { options: { duration: 7 } }],
    ['Runtime.pub.crossplatform.storage.service:archive', { loginName: 'anna' }],
    ['Runtime.pub.crossplatform.bluetooth.service:turnOn', {}],
    ['OrlendReceivingNextHandset.KVR.service:startZebraLabelPlugin', undefined],
  ]);
  // The context was set before the choice, and only once, so the warehouse has been added to the
  // login user afterwards.
  expect(talk.appState.loginUser?.warehouse).toEqual(warehouse);
  expect(isSignedIn(talk)).toBe(true);
});

it('opens the main page at once, whatever did not start on the device, and names it', async () => {
  const notSupported = new Error('Function not supported.');
  // An Error given as an answer makes the call fail with it.
  const talk = talkWith({
    'Runtime.pub.crossplatform.bluetooth.service:turnOn': notSupported,
    'OrlendReceivingNextHandset.KVR.service:startZebraLabelPlugin': notSupported,
  });
  await signIn(talk);
  // Both are named, so the label printer is still tried after Bluetooth has failed.
  expect(talk.toasts).toEqual([
    'No Bluetooth: Function not supported.',
    'No label printer: Function not supported.',
  ]);
  expect(isSignedIn(talk)).toBe(true);
});

it('stays on the login page after a wrong password, and signs in with the right one', async () => {
  // Taken one per call: the first login check fails, the second brings the session.
  const replies = [new Error('Wrong password'), session];
  const talk = talkWith({ 'VelkorNextBase.KVR.service:checkLoginStatus': () => replies.shift() });
  await signIn(talk, 'ldap');
  expect(talk.toasts).toEqual(['Wrong password']);
  expect(isSignedIn(talk)).toBe(false);
  await signIn(talk, 'ldap');
  expect(isSignedIn(talk)).toBe(true);
});

it('stays on the login page when no warehouse is chosen', async () => {
  const talk = talkWith({ 'Runtime.pub.art.service:showSelectionConfirm': null });
  await signIn(talk);
  expect(talk.toasts).toEqual([]);
  // Ends with the question: neither the storage nor the device has been touched.
  expect(talk.takeCalls().at(-1)).toBe('Runtime.pub.art.service:showSelectionConfirm');
  expect(isSignedIn(talk)).toBe(false);
});

it('lets the handset project search its warehouses by sound', async () => {
  const talk = talkWith();
  await talk.start('VelkorNextHandset.KVR.flow:Login', {
    serverOption: server,
    loginName: 'anna',
    password: 'secret',
    authType: 'ldap',
  });
  // The colon in the argument keeps an operation from matching the tail of a longer name.
  const bodyOf = (operation: string) => talk.calls.find(([nodePath]) => nodePath.endsWith(operation))?.[1];
  expect(bodyOf(':doLogin')).toMatchObject({ authType: 'ldap', vyxVersion: '7' });
  // The outermost list of the pinyin answer has one entry per name, so the only warehouse gets the
  // three syllables.
  expect(bodyOf(':showSelectionConfirm')).toEqual({
    title: 'Warehouse',
    options: [{ ...warehouse, pinyinName: [['yi'], ['hao'], ['cang']] }],
    settings: { filter: true },
  });
  // This flow stops here, without starting Bluetooth or the label printer.
  expect(talk.takeCalls().at(-1)).toBe('Runtime.pub.crossplatform.storage.service:archive');
});

it('signs out to the login page with nothing left of the operator', async () => {
  const talk = talkWith();
  await signIn(talk);
  talk.flowService.doLogout();
  await talk.settle();
  // No flow runs on the login page either, so only the empty context tells it from the main page.
  expect(talk.appState.context).toEqual({});
  expect(talk.appState.activeFlowRoute).toBeUndefined();
});
