import { EventEmitter } from 'node:events';
import type { Socket } from 'socket.io-client';
import type { OpenRecord } from '@core/records/open';
import type { ResponseMessage } from '@core/records/reply';
import { SocketWorker } from './socket-worker';
import type { CommandName, WorkerCommand } from './worker-command';

/** A socket whose server is the test. */
class FakeSocket {
  readonly events = new EventEmitter();
  readonly io = new EventEmitter();
  readonly on = this.events.on.bind(this.events);
  readonly once = this.events.once.bind(this.events);
  connected = false;
  isClosed = false;

  constructor(readonly address: string) {}

  off(name?: string, listener?: () => void) {
    return name ? this.events.off(name, listener!) : this.events.removeAllListeners();
  }

  connect() {
    const fate = fates[this.address];
    if (fate) return fate !== 'silence' && this.events.emit('connect_error', new Error(fate));
    this.connected = true;
    return this.events.emit('connect');
  }

  emit(event: string, body: object, acknowledge: (...answer: unknown[]) => void) {
    asked.push([event, body]);
    if (answer) acknowledge(...answer);
  }

  cut() {
    this.connected = false;
    this.events.emit('disconnect', 'transport close');
  }

  comeBack() {
    this.io.emit('reconnect', 1);
    this.connect();
  }

  disconnect() {
    this.cut();
    this.isClosed = true;
  }
}

const ROOT = 'https://hub:8443/';
const options = { secure: true, host: 'hub', port: 8443, timeout: 3000 };

let worker: SocketWorker;
let sockets: FakeSocket[];
let fates: Record<string, string>;
let asked: [string, object][];
let answer: unknown[] | null;
let posted: ResponseMessage<OpenRecord>[];

const north = () => sockets[1];

/** Gives "done", the text of each failure, or nothing while there is no reply. */
async function order(command: CommandName, settings: object = {}, content?: unknown): Promise<string[]> {
  void worker.take({
    correlationId: 'c',
    command,
    settings: { namespace: 'north', ...settings },
    content,
  } as WorkerCommand);
  return wait(0);
}

async function wait(ms: number): Promise<string[]> {
  await vi.advanceTimersByTimeAsync(ms);
  return posted.splice(0).map(({ code, msg }) => (code ? msg! : 'done'));
}

const connect = (...namespaces: string[]) => order('connect', { namespaces, options });
const subscribe = (group: string, ...topicList: string[]) => order('subscribe', { group, topicList });

/** What reaches the page when the server pushes on each "group/topic". */
function pushes(...places: string[]): string[] {
  for (const [group, topic] of places.map(place => place.split('/'))) north().events.emit(topic, { group });
  return posted.splice(0).map(({ data }) => `${data!.group}/${data!.topic}`);
}

beforeEach(() => {
  vi.useFakeTimers();
  [sockets, asked, posted, fates, answer] = [[], [], [], {}, [[0]]];
  const create = (address: string) => sockets[sockets.push(new FakeSocket(address)) - 1] as unknown as Socket;
  worker = new SocketWorker(create, message => posted.push(message));
});

it('has nothing to join before it is connected, but never lets a message count as sent', async () => {
  expect(await order('join', { group: 'dock' })).toEqual(['done']);
  expect(await order('send', { group: 'dock' }, 'Hello')).toEqual(['Connection is broken.']);
  await worker.take({ command: 'send', settings: { namespace: 'north', group: 'dock', topic: 'news' } });
  expect(posted).toEqual([{ code: 1, msg: 'Connection is broken.' }]);
});

it('opens the root and each namespace once, and tells of each that fails', async () => {
  fates = { [`${ROOT}east`]: 'Invalid namespace', [`${ROOT}west`]: 'Not allowed' };
  expect(await connect('east', 'north', 'west')).toEqual(['Invalid namespace', 'Not allowed']);
  expect(await connect('north')).toEqual(['done']);
  expect(sockets.filter(({ isClosed }) => !isClosed).map(({ address }) => address)).toEqual([
    ROOT,
    `${ROOT}north`,
  ]);
});

it('drops a command while it is busy, and is busy no longer than the timeout', async () => {
  fates = { [ROOT]: 'silence' };
  expect([await connect('north'), await order('deleteg')]).toEqual([[], []]);
  expect(await wait(3000)).toEqual(['Timeout has occurred']);
  expect(sockets[0].isClosed).toBe(true);
  expect(await order('deleteg')).toEqual(['done']);
});

describe('once connected', () => {
  beforeEach(() => connect('north'));

  it.each([
    [[[0, 'fine']], 'done'],
    [[[1]], 'Unknown error.'],
    [[1, 'No such group'], 'No such group'],
  ])('takes the acknowledgement %j as "%s"', async (acknowledgement, outcome) => {
    answer = acknowledgement;
    expect(await order('send', { group: 'dock', topic: 'news', to: null }, '')).toEqual([outcome]);
    expect(asked).toStrictEqual([['send', { group: 'dock', topic: 'news', content: '' }]]);
  });

  it('hands on each push once, and stops one group without silencing the other', async () => {
    await subscribe('dock', 'b');
    await subscribe('dock', 'a', 'a', 'b');
    await subscribe('yard', 'a');
    expect(pushes('dock/a', 'dock/b', 'yard/a', 'yard/b', 'gate/a')).toEqual(['dock/a', 'dock/b', 'yard/a']);
    await order('unsubscribe', { group: 'dock', topicList: [] });
    expect(pushes('dock/a', 'dock/b', 'yard/a')).toEqual(['yard/a']);
    await subscribe('dock', 'a');
    expect(asked).toEqual([
      ['join', { group: 'dock' }],
      ['join', { group: 'yard' }],
    ]);
  });

  it('stops single topics, and forgets a group once the server has let it go', async () => {
    await subscribe('dock', 'a', 'b');
    await order('unsubscribe', { group: 'dock', topicList: ['a'] });
    expect(pushes('dock/a', 'dock/b')).toEqual(['dock/b']);
    answer = [[1, 'Busy']];
    expect(await order('leave', { group: 'dock' })).toEqual(['Busy']);
    answer = [[0]];
    for (const _ of ['left', 'not joined']) expect(await order('leave', { group: 'dock' })).toEqual(['done']);
    expect(pushes('dock/b')).toEqual([]);
    expect(asked.map(([event]) => event)).toEqual(['join', 'leave', 'leave']);
  });

  it('does not wait for an answer over a line that is cut', async () => {
    answer = null;
    await order('join', { group: 'dock' });
    north().cut();
    expect(await wait(0)).toEqual(['Connection is broken.']);
    north().io.emit('reconnect_attempt', 1);
    expect(await order('invite', { group: 'dock', member: 'l.chen' })).toEqual(['Connection is broken.']);
  });

  it('joins the groups with topics again after a cut, and the others when they get one', async () => {
    await order('join', { group: 'yard' });
    await subscribe('dock', 'a');
    asked = [];
    north().cut();
    north().comeBack();
    await wait(100);
    expect(asked.splice(0)).toEqual([['join', { group: 'dock' }]]);
    await subscribe('yard', 'a');
    expect(asked).toEqual([['join', { group: 'yard' }]]);
  });

  it('leaves its groups and closes everything, whichever namespaces are named', async () => {
    await subscribe('dock', 'a');
    await order('join', { group: 'yard' });
    answer = [[1, 'Busy']];
    expect(await order('disconnect', { namespaces: [] })).toEqual(['Busy', 'Busy']);
    expect(asked.slice(2)).toEqual([
      ['leave', { group: 'dock' }],
      ['leave', { group: 'yard' }],
    ]);
    expect(sockets.map(({ isClosed }) => isClosed)).toEqual([true, true]);
    expect(pushes('dock/a')).toEqual([]);
  });
});
