import { Injector, NgZone, inject } from '@angular/core';
import { later, oneAtATime } from '@core/events/timing';
import { Logger } from '@core/logger';
import { ResponseMessage, errorText, isSuccess } from '@core/records/reply';
import { AppConfig } from '@core/state/app-config';
import { Subject, bufferTime, catchError, filter, map, of, take, timeout, type Observable } from 'rxjs';
import { v1 as timeBasedId } from 'uuid';
import { WEB_WORKER, createWebWorker } from './web-worker';
import type { WorkerCommand, WorkerNews } from './worker-command';

export type Message = ResponseMessage<WorkerNews>;

/** Is given each message or, when it listens in windows of time, the list of a window's messages. */
export type MessageHandler = ((message: Message) => unknown) | ((messages: Message[]) => unknown);

interface Listener {
  /** Absent for one that waits for a reply. */
  group?: string;
  topic: string;
  target: unknown;
  handler: MessageHandler;
}

/** The page's end of the line to the socket worker: it posts commands, and hands what comes back to its listeners. */
export abstract class WorkerLine {
  protected readonly appConfig = inject(AppConfig);
  private readonly injector = inject(Injector);
  private readonly zone = inject(NgZone);
  private readonly logger = inject(Logger);
  private readonly messageEmitter = new Subject<{ group?: string; topic: string; msg: Message }>();
  private messageListeners: (Listener & { dispose: () => void })[] = [];
  private worker?: Worker | null;
  private nextWorker = () => this.injector.get(WEB_WORKER);

  /** The worker, and with it the socket client, loads with the first command. */
  postMessage(command: WorkerCommand): void {
    if (this.worker === undefined) {
      this.worker = this.nextWorker();
      this.worker?.addEventListener('message', ({ data }) => this.receive(data));
      this.worker?.addEventListener('error', event => {
        if (event instanceof ErrorEvent) return;
        // Nothing was thrown, so its script has not come: the network may be back by the next command.
        this.worker = undefined;
        this.nextWorker = createWebWorker;
      });
    }
    this.worker?.postMessage(command);
  }

  /** Lets `post` send a command under a fresh id, and gives the data of the reply. */
  executeTask(post: (correlationId: string) => void, timeoutMs?: number): Promise<WorkerNews> {
    const correlationId = timeBasedId();
    try {
      post(correlationId);
    } catch (failure) {
      return Promise.reject(ResponseMessage.onError(failure));
    }
    return new Promise((resolve, reject) => {
      const settle = ({ code, msg, data }: Message) =>
        isSuccess(code) ? resolve(data!) : reject(new Error(msg));
      this.once(correlationId, settle, timeoutMs);
    });
  }

  /** With a `time`, the handler is called every so many milliseconds, with whatever has come meanwhile. */
  on(group: string, topic: string, handler: MessageHandler, target?: unknown, time = 0): () => void {
    const messages = this.messagesOf(topic, group);
    return this.listen(
      { group, topic, handler, target },
      time > 0 ? messages.pipe(bufferTime(time)) : messages,
    );
  }

  /** The handler hears the first message of the topic, or that none has come in time. */
  once(topic: string, handler: (message: Message) => unknown, timeoutMs?: number): () => void {
    const first = this.messagesOf(topic).pipe(
      take(1),
      timeout(timeoutMs || 1000 * this.appConfig.shortTimeout),
      catchError(failure => {
        this.logger.error(errorText(failure));
        return of(ResponseMessage.onError(failure));
      }),
    );
    return this.listen({ topic, handler, target: this }, first);
  }

  off(group: string, topic: string, handler: MessageHandler, target?: unknown): void {
    this.find({ group, topic, handler, target })?.dispose();
  }

  private messagesOf(topic: string, group?: string): Observable<Message> {
    return this.messageEmitter.pipe(
      filter(event => event.topic === topic && (group === undefined || event.group === group)),
      map(({ msg }) => msg),
    );
  }

  private listen(listener: Listener, deliveries: Observable<unknown>): () => void {
    const known = this.find(listener);
    if (known) return known.dispose;
    const subscription = deliveries
      .pipe(
        oneAtATime(
          delivery => Reflect.apply(listener.handler, listener.target, [delivery]),
          failure => this.logger.error(errorText(failure)),
        ),
      )
      .subscribe();
    const entry = { ...listener, dispose: () => subscription.unsubscribe() };
    this.messageListeners.push(entry);
    subscription.add(() => (this.messageListeners = this.messageListeners.filter(each => each !== entry)));
    return entry.dispose;
  }

  private find({ group, topic, target, handler }: Listener) {
    return this.messageListeners.find(
      each =>
        each.group === group && each.topic === topic && each.target === target && each.handler === handler,
    );
  }

  private receive(posted: Message): void {
    const { code, data } = posted;
    if (!data) return;
    const msg = isSuccess(code) ? ResponseMessage.onSuccess('', data) : posted;
    this.zone.run(() => later(() => this.messageEmitter.next({ group: data.group, topic: data.topic, msg })));
  }
}
