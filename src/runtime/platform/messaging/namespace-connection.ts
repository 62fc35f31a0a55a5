import type { Socket } from 'socket.io-client';
import { delay, exhaustMap, filter, tap, type Subscription } from 'rxjs';
import { errorText } from '../../core/records/reply';
import { BROKEN, SocketState, ask, socketEvents, type SocketEvent } from './sockets';
import type { SocketOptions, WorkerNews } from './worker-command';

/** The server needs a moment to know the socket again. */
const REJOIN_DELAY_MS = 100;

type PushHandler = (body?: { group?: string }) => void;

/** The open socket of one namespace, with the groups that it has joined and the topics that it listens to. */
export class NamespaceConnection {
  private ioState: SocketState;
  /** For each joined group, the listener of each of its topics. */
  private readonly groups = new Map<string, Map<string, PushHandler>>();
  private readonly reconnectSubscription: Subscription;

  constructor(
    readonly loginName: string | undefined,
    readonly ioInstance: Socket,
    private readonly opts: SocketOptions,
    private readonly push: (news: WorkerNews) => void,
    private readonly debug = false,
  ) {
    this.ioState = ioInstance.connected ? SocketState.Open : SocketState.Opening;
    this.reconnectSubscription = socketEvents(ioInstance)
      .pipe(
        tap(event => this.follow(event)),
        filter(({ name }) => name === 'reconnect'),
        tap(() => this.forgetSilentGroups()),
        delay(REJOIN_DELAY_MS),
        exhaustMap(() => this.rejoin()),
      )
      .subscribe();
  }

  async doOperation(event: string, body: object): Promise<void> {
    if (this.ioState !== SocketState.Open) throw new Error(BROKEN);
    await ask(this.ioInstance, this.opts, event, body);
  }

  async join(group: string): Promise<void> {
    await this.doOperation('join', { group });
    if (!this.groups.has(group)) this.groups.set(group, new Map());
  }

  async leave(group: string): Promise<void> {
    if (!this.groups.has(group)) return;
    this.unsubscribe(group);
    await this.doOperation('leave', { group });
    this.groups.delete(group);
  }

  async subscribe(group: string, topicList: string[]): Promise<void> {
    if (!this.groups.has(group)) await this.join(group);
    const topics = this.groups.get(group)!;
    for (const topic of topicList) {
      if (topics.has(topic)) continue;
      const listener: PushHandler = body => body?.group === group && this.push({ ...body, topic });
      topics.set(topic, listener);
      this.ioInstance.on(topic, listener);
    }
  }

  /** Without topics it stops all of the group. Another group on the same topic goes on hearing it. */
  unsubscribe(group: string, topicList?: string[]): void {
    const topics = this.groups.get(group);
    for (const [topic, listener] of topics ?? []) {
      if (topicList?.length && !topicList.includes(topic)) continue;
      this.ioInstance.off(topic, listener);
      topics!.delete(topic);
    }
  }

  /** Leaves its groups while it can, and closes in any case; gives what went wrong on the way. */
  async close(): Promise<unknown[]> {
    const errors: unknown[] = [];
    if (this.ioInstance.connected)
      for (const group of [...this.groups.keys()]) await this.leave(group).catch(error => errors.push(error));
    this.ioInstance.disconnect();
    this.reconnectSubscription.unsubscribe();
    this.ioInstance.off();
    return errors;
  }

  private follow({ name, state, error }: SocketEvent): void {
    this.ioState = state;
    if (this.debug) console.debug(error ? `${name}: ${errorText(error)}` : name);
  }

  /** They are not joined again, so a later subscription has to know that it must join. */
  private forgetSilentGroups(): void {
    for (const [group, topics] of this.groups) if (!topics.size) this.groups.delete(group);
  }

  private async rejoin(): Promise<void> {
    for (const group of this.groups.keys()) await this.doOperation('join', { group }).catch(() => undefined);
  }
}
