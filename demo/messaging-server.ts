import { randomUUID } from 'node:crypto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server, type Socket } from 'socket.io';
import { isPreflight, json, notFound, readRequest, send, withCrossOrigin, type DemoRequest } from './http';

const account = { username: 'terminal', password: 'demo' };
const TOKEN_HOURS = 12;

interface Order {
  group: string;
  topic?: string;
  member?: string;
  adminGroup?: string;
}

/** Each answers with the reason why it will not, or with nothing. */
const operations: Record<string, (socket: Socket, order: Order) => string | void> = {
  join: (socket, { group }) => void socket.join(group),
  leave: (socket, { group }) => void socket.leave(group),
  invite: (socket, order) => tell(socket, order.adminGroup ?? order.group, 'invite', order),
  dismiss: (socket, order) => tell(socket, order.adminGroup ?? order.group, 'dismiss', order),
  send: (socket, order) => (order.topic ? tell(socket, order.group, order.topic, order) : 'No topic'),
};

/** Only a member speaks to a group; all members hear it, the speaker too. */
function tell(socket: Socket, group: string, topic: string, order: Order): string | void {
  if (!socket.rooms.has(group)) return `Not a member of ${group}`;
  socket.nsp.to(group).emit(topic, { ...order, group });
}

export type MessagingServer = Awaited<ReturnType<typeof startMessagingServer>>;

/** Plays the realtime messaging server, on a port of its own: a login for a token, and one channel with groups. */
export async function startMessagingServer(channel = 'north') {
  const tokens = new Set<string>();

  function answer(request: DemoRequest) {
    const { path, body, headers } = request;
    if (isPreflight(request))
      return {
        status: 204,
        headers: { 'Access-Control-Allow-Headers': headers['access-control-request-headers'] ?? '' },
      };
    if (path !== '/login') return notFound();
    const { username, password } = (body ?? {}) as { username?: string; password?: string };
    const isKnown = username === account.username && password === account.password;
    if (!isKnown || headers['x-namespace'] !== channel) return json({ code: 1, msg: 'Unknown account' });
    const token = btoa(randomUUID() + channel);
    tokens.add(`Bearer ${token}`);
    return json({ code: 0, data: { token, expires: Date.now() + TOKEN_HOURS * 3600_000 } });
  }

  const server = createServer(async (message, response) =>
    send(response, withCrossOrigin(answer(await readRequest(message)), message.headers)),
  );
  const io = new Server(server, { cors: { origin: true }, serveClient: false });
  const namespace = io.of(`/${channel}`);
  for (const each of [io.sockets, namespace])
    each.use(({ handshake }, next) =>
      next(tokens.has(handshake.headers.authorization ?? '') ? undefined : new Error('Not signed in')),
    );
  namespace.on('connection', socket => {
    for (const [event, operate] of Object.entries(operations))
      socket.on(event, (order: Order, acknowledge: (answer: unknown[]) => void) => {
        const refusal = order.group ? operate(socket, order) : 'No group';
        acknowledge(refusal ? [1, refusal] : [0]);
      });
  });
  await new Promise<void>(listening => server.listen(0, 'localhost', listening));

  return {
    /** What a server option's `extended` must hold to come here. */
    settings: {
      channel,
      messaging: { host: 'localhost', port: (server.address() as AddressInfo).port, secure: false },
      authentication: { relativeUrl: 'login', method: 'post' },
      credentials: account,
    },
    /** The sockets that are in a group. */
    members: (group: string) => [...(namespace.adapter.rooms.get(group) ?? [])],
    push: (group: string, topic: string, content: unknown) =>
      namespace.to(group).emit(topic, { group, content }),
    /** As when the Wi-Fi drops: every line ends without a word, and the server forgets who was in which group. */
    cutLines() {
      for (const { sockets } of [io.sockets, namespace])
        for (const { conn } of sockets.values()) conn.close(true);
    },
    close() {
      const closed = io.close();
      server.closeAllConnections();
      return closed;
    },
  };
}
