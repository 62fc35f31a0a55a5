import { DOCUMENT, Injectable, InjectionToken, inject, isDevMode } from '@angular/core';
import { FlowService } from '@core/flow/flow-service';
import { Cookies } from '@core/http/cookies';
import { HttpOperations, type HttpReply } from '@core/http/http-operations';
import { FlowMessage } from '@core/records/flow-message';
import { deepCopy } from '@core/records/merge';
import { APP_STATE } from '@core/registry/app-tokens';
import { pickBy, upperFirst } from 'es-toolkit';
import {
  addressOf,
  type CommandName,
  type CommandSettings,
  type SocketOptions,
  type WorkerNews,
} from './worker-command';
import { WorkerLine, type MessageHandler } from './worker-line';

/** What the chosen server's `extended` says of messaging. */
interface MessagingSettings {
  channel?: string;
  messaging?: SocketOptions;
  authentication?: { relativeUrl: string; method: string };
  credentials?: { username: string; password: string };
}

const TOKEN_COOKIE = 'vantor-token';
const GROUP_MANAGEMENT = 'VantorApp.KVR.management.service';

const isFilled = <T extends object>(record?: T): record is T => !!record && Object.keys(record).length > 0;

/** Groups, topics and messages on the realtime messaging server. Each operation is one command to the worker. */
@Injectable({ providedIn: 'root' })
export class MessagingConnection extends WorkerLine {
  private readonly appState = inject(APP_STATE);
  private readonly http = inject(HttpOperations);
  private readonly cookies = inject(Cookies);
  private readonly flowService = inject(FlowService);
  private readonly location = inject(DOCUMENT).location;

  get namespace(): string {
    return this.settings.channel || this.appConfig.appChannelId;
  }

  get connectOpts(): SocketOptions | undefined {
    return this.settings.messaging;
  }

  get isConfigurationAvailable(): boolean {
    return !!this.connectOpts;
  }

  /** Asks the warehouse server for its messaging settings. */
  async getVantorConnection(): Promise<unknown> {
    const { settings } = this.appState.serverOption!;
    // The headers hold the operator's password: a secure server is never asked in the clear.
    const server = { settings: { scheme: settings.secure ? 'https' : 'http', ...settings } };
    const url = this.http.buildUrl(server, 'admin/runtime/vantorConnection');
    return this.http.handleResponseBody(await this.http.doGet(url, undefined, this.securityHeaders()));
  }

  /** Fetches a token with the server's credentials and connects; without such settings it does nothing. */
  async login(): Promise<void> {
    const { messaging, authentication, credentials } = this.settings;
    if (!isFilled(messaging) || !isFilled(authentication) || !isFilled(credentials)) return;
    const reply: HttpReply = await this.http[`do${upperFirst(authentication.method)}` as 'doPost'](
      addressOf(messaging, authentication.relativeUrl),
      { username: credentials.username, password: credentials.password },
      this.securityHeaders({ 'X-Namespace': this.namespace }),
    );
    const { token, expires } =
      this.http.handleResponseBody<{ token?: string; expires?: string } | null>(reply) ?? {};
    if (!token || !expires) return;
    this.cookies.setCookie(TOKEN_COOKIE, token, { expires, secure: this.isPageSecure });
    await this.connect();
  }

  async connect(): Promise<void> {
    const namespaces = [this.namespace];
    const options: SocketOptions = {
      ...deepCopy(this.socketOptions),
      upgrade: true,
      query: { namespaces: namespaces.join() },
    };
    if (!options.host) {
      const { hostname: host, port } = this.location;
      Object.assign(options, {
        host,
        port: port || (this.isPageSecure ? '443' : '80'),
        secure: this.isPageSecure,
      });
    }
    const token = decodeURIComponent(this.cookies.getCookie(TOKEN_COOKIE));
    if (token) options.extraHeaders = { ...options.extraHeaders, Authorization: `Bearer ${token}` };
    const loginName = this.settings.credentials?.username ?? this.appState.loginUser?.loginName;
    await this.order('connect', { loginName, namespaces, options });
  }

  disconnect(): Promise<WorkerNews> {
    return this.order('disconnect', { namespaces: [this.namespace] });
  }

  join(group: string): Promise<WorkerNews> {
    return this.order('join', this.inGroup(group));
  }

  leave(group: string): Promise<WorkerNews> {
    return this.order('leave', this.inGroup(group));
  }

  invite(group: string, member: string, adminGroup?: string): Promise<WorkerNews> {
    return this.order('invite', this.membership(group, member, adminGroup));
  }

  dismiss(group: string, member: string, adminGroup?: string): Promise<WorkerNews> {
    return this.order('dismiss', this.membership(group, member, adminGroup));
  }

  async subscribe(
    group: string,
    topicList: string[],
    handler: MessageHandler,
    target?: unknown,
    time?: number,
  ): Promise<void> {
    await this.post('subscribe', { ...this.inGroup(group), topicList });
    for (const topic of topicList) this.on(group, topic, handler, target, time);
  }

  async unsubscribe(
    group: string,
    topicList: string[] = [],
    handler: MessageHandler,
    target?: unknown,
  ): Promise<void> {
    await this.post('unsubscribe', { ...this.inGroup(group), topicList });
    for (const topic of topicList) this.off(group, topic, handler, target);
  }

  async send(
    group: string,
    topic: string,
    content: unknown,
    from?: string,
    to?: string,
  ): Promise<WorkerNews> {
    if (content == null) throw 'The message to be sent is empty.';
    return this.order('send', { ...this.inGroup(group), topic, from, to }, content);
  }

  createGroup(group: string): Promise<unknown> {
    return this.manage('createGroup', group);
  }

  async deleteGroup(group: string): Promise<WorkerNews> {
    await this.manage('deleteGroup', group);
    return this.order('deleteg', this.inGroup(group));
  }

  private get settings(): MessagingSettings {
    return (this.appState.serverOption?.extended ?? {}) as MessagingSettings;
  }

  private get socketOptions(): SocketOptions {
    if (isFilled(this.connectOpts)) return this.connectOpts;
    throw new Error('Cannot find messaging connection settings.');
  }

  private get isPageSecure(): boolean {
    return this.location.protocol === 'https:';
  }

  private inGroup(group: string) {
    return { namespace: this.namespace, group };
  }

  private manage(operation: string, group: string): Promise<unknown> {
    const nodePath = `${GROUP_MANAGEMENT}:${operation}`;
    return this.flowService.doInvocation(nodePath, new FlowMessage(), this.inGroup(group));
  }

  private membership(group: string, member: string, adminGroup?: string) {
    return { ...this.inGroup(group), member, from: this.appState.loginUser?.loginName, adminGroup };
  }

  private securityHeaders(own: Record<string, string> = {}): Record<string, string> {
    return pickBy(this.http.buildSecurityHeaders(own), Boolean) as Record<string, string>;
  }

  /** A command that waits as long as the connection's settings say, and so cannot do without them. */
  private async order<Name extends CommandName>(
    command: Name,
    settings: CommandSettings[Name],
    content?: unknown,
  ): Promise<WorkerNews> {
    return this.post(command, settings, content, this.socketOptions.timeout);
  }

  private post<Name extends CommandName>(
    command: Name,
    settings: CommandSettings[Name],
    content?: unknown,
    timeoutMs?: number,
  ): Promise<WorkerNews> {
    return this.executeTask(
      correlationId => this.postMessage({ debug: isDevMode(), correlationId, command, settings, content }),
      timeoutMs,
    );
  }
}

export const MESSAGE_WORKER = new InjectionToken<MessagingConnection>('app.message.worker', {
  providedIn: 'root',
  factory: () => inject(MessagingConnection),
});
