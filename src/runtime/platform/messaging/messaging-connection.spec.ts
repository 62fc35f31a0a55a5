import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { FlowService } from '@core/flow/flow-service';
import { Cookies } from '@core/http/cookies';
import { HttpOperations, type HttpReply } from '@core/http/http-operations';
import { Logger } from '@core/logger';
import { ResponseMessage } from '@core/records/reply';
import { AppState, type LoginUser } from '@core/state/app-state';
import { provideTranslateService } from '@ngx-translate/core';
import { MessagingConnection } from './messaging-connection';
import { WEB_WORKER, createWebWorker } from './web-worker';
import type { WorkerCommand } from './worker-command';
import type { Message } from './worker-line';

let commands: WorkerCommand[];
/** What the worker answers: "" is success, null is silence. */
let refusal: string | null;
let worker: EventTarget;

const fromWorker = (data: object) => worker.dispatchEvent(new MessageEvent('message', { data }));
const push = (group: string, topic: string, content: string) =>
  fromWorker(ResponseMessage.onSuccess('', { group, topic, content }));

function start(extended: object = { messaging: { timeout: 3000 } }): MessagingConnection {
  [commands, refusal] = [[], ''];
  worker = Object.assign(new EventTarget(), {
    postMessage(command: WorkerCommand) {
      commands.push(command);
      if (refusal !== null)
        fromWorker({ code: refusal ? 1 : 0, msg: refusal, data: { topic: command.correlationId } });
    },
  });
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideTranslateService(),
      { provide: WEB_WORKER, useValue: worker },
      { provide: Logger, useValue: { error: vi.fn() } },
    ],
  });
  Object.assign(TestBed.inject(AppState), {
    serverOption: { settings: { host: 'wms', port: 443, secure: true }, extended },
    loginUser: { loginName: 'l.chen', password: 'demo' } as LoginUser,
  });
  return TestBed.inject(MessagingConnection);
}

it('connects to the address of the page, in the channel of the build, and speaks as the operator', async () => {
  const connection = start();
  await connection.connect();
  await connection.invite('dock', 'm.berger');
  const { hostname: host, port } = location;
  expect(commands.map(({ settings }) => settings)).toEqual([
    {
      loginName: 'l.chen',
      namespaces: ['standard'],
      options: { timeout: 3000, upgrade: true, query: { namespaces: 'standard' }, host, port, secure: false },
    },
    { namespace: 'standard', group: 'dock', member: 'm.berger', from: 'l.chen' },
  ]);
});

it('signs in with the credentials of the server and connects with the token as it came', async () => {
  const credentials = { username: 'terminal', password: 'secret' };
  const connection = start({
    channel: 'north',
    messaging: { host: 'hub', port: 8443, secure: true },
    authentication: { relativeUrl: 'login', method: 'post' },
    credentials,
  });
  const cookies = TestBed.inject(Cookies);
  onTestFinished(() => cookies.clearAllCookies());
  const body = { code: 0, data: { token: 'a+b/c==', expires: Date.now() + 60_000 } };
  const post = vi.spyOn(TestBed.inject(HttpOperations), 'doPost').mockResolvedValue({ body } as HttpReply);
  await connection.login();
  expect(post).toHaveBeenCalledWith(
    'https://hub:8443/login',
    credentials,
    expect.objectContaining({ 'X-Namespace': 'north' }),
  );
  expect(commands[0].settings).toMatchObject({
    loginName: 'terminal',
    options: { extraHeaders: { Authorization: 'Bearer a+b/c==' } },
  });
});

it.each([
  ['https:', true],
  ['http:', false],
])('on a page of %s the token travels over https only: %s', async (protocol, secure) => {
  const connection = start({
    messaging: { host: 'hub' },
    authentication: { relativeUrl: 'login', method: 'post' },
    credentials: { username: 'terminal', password: 'secret' },
  });
  Object.assign(connection, { location: { protocol } });
  const body = { code: 0, data: { token: 't', expires: 1 } };
  vi.spyOn(TestBed.inject(HttpOperations), 'doPost').mockResolvedValue({ body } as HttpReply);
  const setCookie = vi.spyOn(TestBed.inject(Cookies), 'setCookie');
  await connection.login();
  expect(setCookie).toHaveBeenCalledWith('vantor-token', 't', { expires: 1, secure });
});

it('has groups made and deleted by their management, and dismisses as the operator', async () => {
  const connection = start();
  const manage = vi.spyOn(TestBed.inject(FlowService), 'doInvocation').mockResolvedValue('made');
  const dock = { namespace: 'standard', group: 'dock' };
  expect(await connection.createGroup('dock')).toBe('made');
  await connection.dismiss('dock', 'm.berger', 'leads');
  await connection.deleteGroup('dock');
  expect(manage.mock.calls.map(([nodePath, , body]) => [nodePath, body])).toEqual([
    ['VantorApp.KVR.management.service:createGroup', dock],
    ['VantorApp.KVR.management.service:deleteGroup', dock],
  ]);
  expect(commands.map(({ command, settings }) => [command, settings])).toEqual([
    ['dismiss', { ...dock, member: 'm.berger', from: 'l.chen', adminGroup: 'leads' }],
    ['deleteg', dock],
  ]);
});

it('asks a secure server for its settings over https', async () => {
  const connection = start();
  const get = vi.spyOn(TestBed.inject(HttpOperations), 'doGet');
  get.mockResolvedValue({ body: { code: 0, data: 'settings' } } as HttpReply);
  expect(await connection.getVantorConnection()).toBe('settings');
  expect(get.mock.calls[0][0]).toBe('https://wms:443/admin/runtime/vantorConnection');
});

it('posts nothing without settings, content or group management', async () => {
  const connection = start({});
  await connection.login();
  await expect(connection.connect()).rejects.toThrow('Cannot find messaging connection settings.');
  await expect(connection.join('dock')).rejects.toThrow('Cannot find messaging connection settings.');
  await expect(connection.send('dock', 'news', null)).rejects.toBe('The message to be sent is empty.');
  await expect(connection.deleteGroup('dock')).rejects.toThrow(/^Service .* not found$/);
  expect(commands).toEqual([]);
});

it('gives up on a silent worker after the timeout of the connection', async () => {
  const connection = start();
  vi.useFakeTimers();
  refusal = null;
  const failed = vi.fn();
  connection.send('dock', 'news', '').catch(({ message }) => failed(message));
  await vi.advanceTimersByTimeAsync(3000);
  expect(failed).toHaveBeenCalledWith('Timeout has occurred');
});

it('listens only once the worker has agreed, to its own group, and past a failure of the handler', async () => {
  const connection = start();
  const heard: unknown[] = [];
  const handler = async ({ data }: Message) => Promise.reject(heard.push(data!['content']));
  const hear = async (...pushes: [string, string, string][]) => {
    for (const each of pushes) push(...each);
    await new Promise(delivered => setTimeout(delivered));
    return heard.splice(0);
  };
  refusal = 'Not a member';
  await expect(connection.subscribe('dock', ['a'], handler)).rejects.toThrow('Not a member');
  expect(await hear(['dock', 'a', '1'])).toEqual([]);
  refusal = '';
  await connection.subscribe('dock', ['a', 'b', 'a'], handler);
  expect(await hear(['dock', 'a', '2'], ['yard', 'a', '3'], ['dock', 'b', '4'], ['dock', 'a', '5'])).toEqual([
    '2',
    '4',
    '5',
  ]);
  await connection.unsubscribe('dock', ['a'], handler);
  expect(await hear(['dock', 'a', '6'], ['dock', 'b', '7'])).toEqual(['7']);
});

it('gathers the messages of each window of time', async () => {
  const connection = start();
  await connection.connect();
  vi.useFakeTimers();
  const windows: number[] = [];
  connection.on('dock', 'a', (messages: Message[]) => windows.push(messages.length), null, 500);
  push('dock', 'a', '1');
  push('dock', 'a', '2');
  await vi.advanceTimersByTimeAsync(1000);
  expect(windows).toEqual([2, 0]);
});

it('has no worker where the web view offers none', () => {
  expect(createWebWorker()).toBeNull();
});
