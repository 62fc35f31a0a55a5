/** What the page and the socket worker say to each other. */

/** The messaging server's address, and whatever else the socket client takes. */
export interface SocketOptions {
  host?: string;
  port?: number | string;
  secure?: boolean;
  /** Milliseconds. */
  timeout?: number;
  extraHeaders?: Record<string, string>;
  [option: string]: unknown;
}

export const addressOf = ({ secure, host, port }: SocketOptions, path: string): string =>
  `${secure ? 'https' : 'http'}://${host}:${port || 80}/${path}`;

export interface InGroup {
  namespace: string;
  group: string;
}

export interface Membership {
  group: string;
  member: string;
  from?: string;
  adminGroup?: string;
}

/** The settings of each command. */
export interface CommandSettings {
  connect: { loginName?: string; namespaces: string[]; options: SocketOptions };
  /** Every namespace is closed, whichever are named. */
  disconnect: { namespaces: string[] };
  join: InGroup;
  leave: InGroup;
  invite: InGroup & Membership;
  dismiss: InGroup & Membership;
  subscribe: InGroup & { topicList: string[] };
  /** Without topics: all of the group. */
  unsubscribe: InGroup & { topicList?: string[] };
  send: InGroup & { topic: string; from?: string | null; to?: string | null };
  deleteg: InGroup;
}

export type CommandName = keyof CommandSettings;

export interface WorkerCommand<Name extends CommandName = CommandName> {
  /** The worker writes the events of its sockets to the console. */
  debug?: boolean;
  correlationId?: string;
  command: Name;
  settings: CommandSettings[Name];
  /** The message of "send". */
  content?: unknown;
}

/** The data of all that the worker posts. The topic of a reply is the correlation id of its command. */
export interface WorkerNews {
  topic: string;
  group?: string;
  [field: string]: unknown;
}
