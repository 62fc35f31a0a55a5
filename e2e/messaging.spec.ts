/*
 * Runs the messaging service of the page against a real messaging server that is started for each
 * test. The hub fixture points the workbench at that server and gives the tests its side of the
 * line: who is in a group, pushing a message, cutting connections. Commands go in through the
 * workbench, and what comes back is read from the page. The server accepts commands after a login,
 * and a message to a group only from its members.
 */
import { startMessagingServer, type MessagingServer } from '../demo/messaging-server';
import { test as base, expect, type Workbench } from './workbench';

const MESSAGING = 'Runtime.pub.Messaging.service';

const test = base.extend<{ hub: MessagingServer }>({
  hub: async ({ workbench }, use) => {
    const hub = await startMessagingServer();
    // The function runs in the page, where location is the page's own and nothing of this module
    // can be reached. The hub's settings are therefore handed over as an argument.
    await workbench.run(({ state }, extended) => {
      state.serverOption = { settings: { host: location.hostname, port: location.port }, extended };
      state.loginUser = { loginName: 'l.chen', password: 'demo', client: '', token: '' };
    }, hub.settings);
    // The server lives as long as the test and is closed after it.
    await use(hub);
    await hub.close();
  },
});

/**
 * The path goes in as an argument for the same reason, as the function cannot see the constant
 * from inside the page.
 */
const login = (workbench: Workbench) =>
  workbench.run(
    (bench, path) =>
      bench.service<{ appMessageWorker: { login(): Promise<void> } }>(path).appMessageWorker.login(),
    MESSAGING,
  );

/** What the subscription hears is written on the page. */
const subscribe = (workbench: Workbench, group: string, ...topicList: string[]) =>
  workbench.run(
    (bench, { path, ...subscription }) =>
      bench.call(`${path}:subscribe`, {
        ...subscription,
        // A function cannot be passed into the page, so the handler is created there.
        handler: ({ data }: { data: Record<string, string> }) => {
          // An invitation carries no content and is put together from its two names: l.chen
          // invites m.berger. An empty content would still be shown as it is, because ?? gives way
          // to null and undefined alone.
          const textContent = `${data['group']}: ${data['content'] ?? `${data['from']} invites ${data['member']}`}`;
          document.body.append(Object.assign(document.createElement('output'), { textContent }));
        },
      }),
    { path: MESSAGING, group, topicList },
  );

test('messages go through the worker to a real server, and come again after a cut line', async ({
  workbench,
  hub,
  page,
}) => {
  const heard = page.locator('output');
  // Opening the page starts no worker; the first login does.
  expect(page.workers()).toEqual([]);
  await login(workbench);
  expect(page.workers()).toHaveLength(1);

  await subscribe(workbench, 'dock', 'news', 'invite');
  // Yard is joined without a subscription, in contrast to dock. That difference decides what comes
  // back after the cut.
  await workbench.call(`${MESSAGING}:join`, { group: 'yard' });
  await workbench.call(`${MESSAGING}:send`, { group: 'dock', topic: 'news', content: 'Truck at door 4' });
  await workbench.call(`${MESSAGING}:invite`, { group: 'dock', member: 'm.berger' });
  await expect(heard).toHaveText(['dock: Truck at door 4', 'dock: l.chen invites m.berger']);

  // The old socket is remembered so that the poll waits for a new one and is not content with a
  // line that has not yet been removed.
  const [before] = hub.members('dock');
  hub.cutLines();
  await expect.poll(() => hub.members('dock').filter(socket => socket !== before)).toHaveLength(1);
  // Looked at after dock has returned. The group that was merely joined is not taken up again, and
  // needs the subscription below.
  expect(hub.members('yard')).toEqual([]);
  await subscribe(workbench, 'yard', 'news');
  hub.push('dock', 'news', 'Door 4 is free');
  hub.push('yard', 'news', 'Gate closed');
  await expect(heard).toHaveText([/Truck/, /invites/, 'dock: Door 4 is free', 'yard: Gate closed']);

  await workbench.call(`${MESSAGING}:disconnect`);
  expect(hub.members('dock')).toEqual([]);
  // After a deliberate disconnect a send fails and does not open the line again.
  await expect(
    workbench.call(`${MESSAGING}:send`, { group: 'dock', topic: 'news', content: '' }),
  ).rejects.toThrow('Connection is broken.');
});

test('what the server refuses fails with its words, and a login mends it', async ({ workbench, hub }) => {
  await expect(workbench.call(`${MESSAGING}:connect`)).rejects.toThrow('Not signed in');
  await login(workbench);
  // The login alone is not enough: sending also needs membership, which the join below brings.
  await expect(
    workbench.call(`${MESSAGING}:send`, { group: 'dock', topic: 'news', content: 'Hello' }),
  ).rejects.toThrow('Not a member of dock');
  await workbench.call(`${MESSAGING}:join`, { group: 'dock' });
  expect(hub.members('dock')).toHaveLength(1);
  await workbench.call(`${MESSAGING}:leave`, { group: 'dock' });
  expect(hub.members('dock')).toEqual([]);
});

test('a worker that a network gap has kept away comes with the next command', async ({
  workbench,
  hub,
  context,
}) => {
  // Aborts the first request for the worker's script and lets the next one through, like a short
  // gap in the network.
  await context.route('**/worker-*.js', route => route.abort(), { times: 1 });
  // Set before the first command, so that waiting for the missing worker ends soon. void keeps the
  // assigned value from being returned.
  await workbench.run(({ config }) => void (config.shortTimeout = 1));
  await expect(subscribe(workbench, 'dock', 'news')).rejects.toThrow('Timeout has occurred');

  await workbench.run(({ config }) => void (config.shortTimeout = 10));
  await login(workbench);
  await subscribe(workbench, 'dock', 'news');
  // One member and not two: the subscription that timed out has not come through later beside the
  // new one.
  expect(hub.members('dock')).toHaveLength(1);
});
