import { isNil, omitBy } from 'es-toolkit';
import type { Socket } from 'socket.io-client';
import { ResponseMessage, ReturnCode, errorText } from '../../core/records/reply';
import { NamespaceConnection } from './namespace-connection';
import { BROKEN, connectSocket, type SocketFactory } from './sockets';
import type { CommandName, CommandSettings, WorkerCommand, WorkerNews } from './worker-command';

/** A command fails by throwing, or gives the errors that it has collected on its way. */
type Handlers = {
  [Name in CommandName]: (
    settings: CommandSettings[Name],
    command: WorkerCommand<Name>,
  ) => Promise<unknown[] | void> | void;
};

/** Holds the sockets to the messaging server and carries out the page's commands. It needs no worker to run in. */
export class SocketWorker {
  private readonly ioMap = new Map<string, NamespaceConnection>();
  private root?: Socket;
  private isBusy = false;

  /** In a namespace that is not connected there is nothing to do; only a message must not count as sent. */
  private readonly handlers: Handlers = {
    connect: (settings, { debug }) => this.connect(settings, debug),
    disconnect: () => this.disconnect(),
    join: ({ namespace, group }) => this.ioMap.get(namespace)?.join(group),
    leave: ({ namespace, group }) => this.ioMap.get(namespace)?.leave(group),
    subscribe: ({ namespace, group, topicList }) => this.ioMap.get(namespace)?.subscribe(group, topicList),
    unsubscribe: ({ namespace, group, topicList }) =>
      this.ioMap.get(namespace)?.unsubscribe(group, topicList),
    invite: ({ namespace, ...body }) => this.ioMap.get(namespace)?.doOperation('invite', body),
    dismiss: ({ namespace, ...body }) => this.ioMap.get(namespace)?.doOperation('dismiss', body),
    send: ({ namespace, ...body }, { content }) =>
      this.ioMap.get(namespace)?.doOperation('send', omitBy({ ...body, content }, isNil)) ??
      Promise.reject(BROKEN),
    deleteg: () => undefined,
  };

  constructor(
    private readonly createSocket: SocketFactory,
    private readonly post: (message: ResponseMessage<WorkerNews>) => void,
  ) {}

  /** One command at a time: one that arrives meanwhile is dropped, and its sender's wait runs out. */
  async take<Name extends CommandName>(command: WorkerCommand<Name>): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    const errors = await this.run(command).catch((failure: unknown) => [failure]);
    this.isBusy = false;
    const topic = command.correlationId ?? '';
    if (!errors.length) this.post(ResponseMessage.onSuccess('', { topic, data: topic }));
    for (const error of errors)
      this.post(new ResponseMessage(ReturnCode.ERROR, errorText(error), topic ? { topic } : undefined));
  }

  private async run<Name extends CommandName>(command: WorkerCommand<Name>): Promise<unknown[]> {
    if (!Object.hasOwn(this.handlers, command.command)) return [];
    return (await this.handlers[command.command](command.settings, command)) ?? [];
  }

  private async connect(
    { loginName, namespaces, options }: CommandSettings['connect'],
    debug?: boolean,
  ): Promise<unknown[]> {
    if (!this.root?.connected) {
      this.root?.disconnect();
      this.root = await connectSocket(this.createSocket, '', options);
    }
    const push = (news: WorkerNews) => this.post(ResponseMessage.onSuccess('', news));
    const errors: unknown[] = [];
    for (const namespace of namespaces) {
      if (this.ioMap.get(namespace)?.ioInstance.connected) continue;
      errors.push(...(await this.disconnectSocket(namespace)));
      try {
        const socket = await connectSocket(this.createSocket, namespace, options);
        this.ioMap.set(namespace, new NamespaceConnection(loginName, socket, options, push, debug));
      } catch (failure) {
        errors.push(failure);
      }
    }
    return errors;
  }

  private async disconnect(): Promise<unknown[]> {
    this.root?.disconnect();
    this.root = undefined;
    const errors: unknown[] = [];
    for (const namespace of [...this.ioMap.keys()]) errors.push(...(await this.disconnectSocket(namespace)));
    return errors;
  }

  private async disconnectSocket(namespace: string): Promise<unknown[]> {
    const connection = this.ioMap.get(namespace);
    this.ioMap.delete(namespace);
    return connection?.close() ?? [];
  }
}
