import type { Socket } from 'socket.io-client';
import { Observable, firstValueFrom, from, ignoreElements, map, merge, tap, timeout } from 'rxjs';
import { addressOf, type SocketOptions } from './worker-command';

export enum SocketState {
  Closing,
  Closed,
  Opening,
  Open,
}

export const BROKEN = 'Connection is broken.';

/** As long as the page waits for a reply when the connection names no `timeout`. */
const USUAL_TIMEOUT_MS = 10_000;

/** What each event makes of a socket; the line below it reports by itself how it comes back. */
const states = {
  socket: { connect: SocketState.Open, connect_error: SocketState.Closed, disconnect: SocketState.Closed },
  line: {
    error: SocketState.Closed,
    reconnect: SocketState.Open,
    reconnect_attempt: SocketState.Opening,
    reconnect_error: SocketState.Closed,
    reconnect_failed: SocketState.Closed,
  },
};

export interface SocketEvent {
  name: string;
  state: SocketState;
  /** Why the socket is closed. */
  error?: unknown;
}

interface Emitter {
  on(name: string, listener: (detail: unknown) => void): unknown;
  off(name: string, listener: (detail: unknown) => void): unknown;
}

const eventsOf = (emitter: Emitter, table: Record<string, SocketState>) =>
  Object.entries(table).map(
    ([name, state]) =>
      new Observable<SocketEvent>(out => {
        const tell = (error: unknown) =>
          out.next({ name, state, ...(state === SocketState.Closed && { error }) });
        emitter.on(name, tell);
        return () => emitter.off(name, tell);
      }),
  );

export const socketEvents = (socket: Socket): Observable<SocketEvent> =>
  merge(...eventsOf(socket as Emitter, states.socket), ...eventsOf(socket.io as Emitter, states.line));

/** Ends a wait when the socket closes or the time is up: a worker that waits takes no other command. */
function untilBroken<T>(
  socket: Socket,
  wanted: Observable<T>,
  options: SocketOptions,
  why: (event: SocketEvent) => unknown,
) {
  const closed = socketEvents(socket).pipe(
    tap(event => {
      if (event.state === SocketState.Closed) throw why(event);
    }),
    ignoreElements(),
  );
  return firstValueFrom(merge(closed, wanted).pipe(timeout(options.timeout || USUAL_TIMEOUT_MS)));
}

/** The socket client's way to make a socket. */
export type SocketFactory = (address: string, options: object) => Socket;

/** Gives the open socket of a namespace, or fails with the reason and leaves nothing behind. */
export async function connectSocket(
  create: SocketFactory,
  namespace: string,
  options: SocketOptions,
): Promise<Socket> {
  const address = addressOf(options, namespace.replace(/^\//, ''));
  // A line that the client has kept from an earlier connection would go on sending that one's token.
  const socket = create(address, { forceNew: true, ...options, autoConnect: false });
  const connected = new Observable<void>(out => {
    socket.once('connect', () => out.next());
    socket.connect();
  });
  try {
    await untilBroken(socket, connected, options, ({ error }) => error);
    return socket;
  } catch (failure) {
    socket.disconnect();
    throw failure;
  }
}

/** Asks the server; its acknowledgement is a code and a value, in one list or as two arguments. */
export function ask(socket: Socket, options: SocketOptions, event: string, body: object): Promise<unknown> {
  const acknowledged = new Promise<unknown[]>(answered =>
    socket.emit(event, body, (...answer: unknown[]) => answered(answer.flat())),
  );
  const value = from(acknowledged).pipe(
    map(([code, value]) => {
      if (code !== 0) throw value || 'Unknown error.';
      return value;
    }),
  );
  return untilBroken(socket, value, options, () => BROKEN);
}
