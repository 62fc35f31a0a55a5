import { Injectable, inject } from '@angular/core';
import type { FlowMessage } from '@core/records/flow-message';
import { BuiltIn } from '@core/registry/markers';
import { ServiceBase } from '@core/registry/service-base';
import { registerService } from '@core/registry/service-registry';
import { MESSAGE_WORKER } from './messaging-connection';
import type { Membership } from './worker-command';
import type { MessageHandler } from './worker-line';

interface Subscription {
  group: string;
  topicList: string[];
  handler: MessageHandler;
  target?: unknown;
  /** Milliseconds over which messages are gathered for one call of the handler. */
  time?: number;
}

interface Letter {
  group: string;
  topic: string;
  content: unknown;
  from?: string;
  to?: string;
}

/** The messaging connection as flows reach it: by node path. */
@BuiltIn('Runtime', 'pub.Messaging.service', ['all'])
@Injectable({ providedIn: 'root' })
export class MessagingService extends ServiceBase {
  readonly appMessageWorker = inject(MESSAGE_WORKER);

  connect() {
    return this.appMessageWorker.connect();
  }

  disconnect() {
    return this.appMessageWorker.disconnect();
  }

  join(_message: FlowMessage, { group }: { group: string }) {
    return this.appMessageWorker.join(group);
  }

  leave(_message: FlowMessage, { group }: { group: string }) {
    return this.appMessageWorker.leave(group);
  }

  invite(_message: FlowMessage, { group, member, adminGroup }: Membership) {
    return this.appMessageWorker.invite(group, member, adminGroup);
  }

  dismiss(_message: FlowMessage, { group, member, adminGroup }: Membership) {
    return this.appMessageWorker.dismiss(group, member, adminGroup);
  }

  subscribe(_message: FlowMessage, { group, topicList, handler, target, time }: Subscription) {
    return this.appMessageWorker.subscribe(group, topicList, handler, target, time);
  }

  unsubscribe(_message: FlowMessage, { group, topicList, handler, target }: Subscription) {
    return this.appMessageWorker.unsubscribe(group, topicList, handler, target);
  }

  send(_message: FlowMessage, { group, topic, content, from, to }: Letter) {
    return this.appMessageWorker.send(group, topic, content, from, to);
  }
}

registerService('Runtime.pub.Messaging.service', () => inject(MessagingService));
