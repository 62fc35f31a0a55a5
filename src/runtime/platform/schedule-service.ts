import { Injectable, inject } from '@angular/core';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { later } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { loadInTime } from '@core/http/load-late';
import { Logger } from '@core/logger';
import { writeDate } from '@core/records/date-patterns';
import type { FlowMessage } from '@core/records/flow-message';
import { NativeAction } from '@core/records/native-action';
import { ResponseMessage } from '@core/records/reply';
import { BuiltIn, BuiltInMethod, optional, required, type ArgumentInfo } from '@core/registry/markers';
import { ServiceBase } from '@core/registry/service-base';
import { registerService } from '@core/registry/service-registry';
import { v1 as timeBasedId } from 'uuid';

/** What is to run: a service by its node path or, without one, a function. */
export interface Job {
  /** Does not put off the first run. */
  startDate?: Date | number | string;
  /** The last time that may still run. */
  endDate?: Date | number | string;
  nodePath?: string;
  func?: (message: FlowMessage, body: { response: ResponseMessage }) => Promise<unknown>;
  intervalId?: string;
  params?: object;
}

/** The jobs of one expression, which share a timer. */
interface CronSchedule {
  cronExpression: Iterator<Date>;
  intervalList: { intervalId: string; disposeHandler: () => void }[];
}

/** A timer that is set further ahead than 24.8 days fires at once. */
const LONGEST_WAIT_MS = 24 * 3600 * 1000;

function at(time: Date, work: () => void): void {
  const wait = time.getTime() - Date.now();
  if (wait > LONGEST_WAIT_MS) later(() => at(time, work), LONGEST_WAIT_MS);
  else later(work, Math.max(wait, 0));
}

/** Whole hours, whole minutes or seconds: 90 seconds run every minute, a day or more at midnight. */
function cronOf(seconds: number): string {
  if (seconds >= 3600) return `0 */${Math.min(Math.floor(seconds / 3600), 24)} * * *`;
  return seconds >= 60 ? `*/${Math.floor(seconds / 60)} * * * *` : `*/${Math.floor(seconds)} * * * * *`;
}

/** Times that pass while the device sleeps are left out: the run that was due when it fell asleep stands for all. */
function* timesOf(cron: { nextRun(after: Date): Date | null }, end: number): Iterator<Date> {
  let time = cron.nextRun(new Date());
  while (time && time.getTime() <= end) {
    yield time;
    time = cron.nextRun(new Date(Math.max(time.getTime(), Date.now())));
  }
}

const loadParser = () => import('croner');

const jobArgs = (rhythm: ArgumentInfo) => [
  required('startDate', 'object'),
  required('endDate', 'object'),
  rhythm,
  optional('nodePath', 'string'),
  optional('func', 'any'),
  optional('intervalId', 'string'),
  optional('params', 'object', '调用传入参数'),
];

/** Runs jobs by the clock. A run is a correlated message, so a job that still works misses its turn. */
@BuiltIn('Runtime', 'pub.crossplatform.schedule.service', ['browser', 'desktop-shell', 'phone-shell'])
@Injectable({ providedIn: 'root' })
export class ScheduleService extends ServiceBase {
  private readonly flowService = inject(FlowService);
  private readonly receiver = inject(AppMessageReceiver);
  private readonly logger = inject(Logger);
  private readonly scheduleMap = new Map<string, CronSchedule>();
  private readonly intervalMap = new Map<string, CronSchedule>();
  private parser?: ReturnType<typeof loadParser>;

  @BuiltInMethod('启动固定时间间隔定时任务', jobArgs(required('interval', 'number')))
  startInterval(message: FlowMessage, { interval, ...job }: Job & { interval: number }): Promise<string> {
    return this.startCron(message, { ...job, cron: cronOf(interval) });
  }

  /** The first job of an expression runs at once; one that joins it waits for its next time. */
  @BuiltInMethod('启动定时任务', jobArgs(required('cron', 'string')))
  async startCron(message: FlowMessage, { cron, ...job }: Job & { cron: string }): Promise<string> {
    const kept = message.clone();
    const { Cron } = await (this.parser ??= loadInTime(loadParser));
    // The parser would take a text with a colon for a single date.
    if (cron.includes(':')) throw new TypeError(`Not a cron expression: ${cron}`);
    const end = job.endDate ? new Date(job.endDate).getTime() : Infinity;
    const cronExpression = timesOf(new Cron(cron, { mode: '5-or-6-parts' }), end);
    const intervalId = job.intervalId || timeBasedId();
    if (this.intervalMap.has(intervalId) || !(job.nodePath || typeof job.func === 'function'))
      return intervalId;

    const running = this.scheduleMap.get(cron);
    const schedule = running ?? { cronExpression, intervalList: [] };
    this.scheduleMap.set(cron, schedule);
    this.intervalMap.set(intervalId, schedule);
    const disposeHandler = this.receiver.addCorrelationListener(
      intervalId,
      ({ response }) => this.call(job, kept, { response, ...job.params }),
      this,
    );
    schedule.intervalList.push({ intervalId, disposeHandler });
    if (!running) this.scheduleRun(cron);
    return intervalId;
  }

  @BuiltInMethod('停止定时任务', [optional('intervalId', 'string')])
  async stopInterval(_message: FlowMessage, { intervalId = '' }: { intervalId?: string }): Promise<void> {
    // A stop must not overtake the start before it, which may still wait for the parser.
    await this.parser;
    const jobs = this.intervalMap.get(intervalId)?.intervalList ?? [];
    const place = jobs.findIndex(job => job.intervalId === intervalId);
    if (place >= 0) jobs.splice(place, 1)[0].disposeHandler();
    this.intervalMap.delete(intervalId);
  }

  scheduleRun(cron: string): void {
    const schedule = this.scheduleMap.get(cron);
    if (!schedule) return;
    const { cronExpression, intervalList } = schedule;
    for (const { intervalId } of intervalList)
      this.receiver.onPlainMessage(NativeAction.Request_Async, ResponseMessage.onSuccess(), intervalId);
    const next = cronExpression.next();
    if (!next.done && intervalList.length) {
      this.logger.debug(`Cron ${cron}' next run time is ${writeDate(next.value, 'YYYY-MM-DD hh:mm:ss')}`);
      return at(next.value, () => this.scheduleRun(cron));
    }
    this.scheduleMap.delete(cron);
    for (const { intervalId, disposeHandler } of intervalList) {
      this.intervalMap.delete(intervalId);
      // The last run is still on its way to the job.
      later(disposeHandler);
    }
  }

  private call({ nodePath, func }: Job, message: FlowMessage, body: { response: ResponseMessage }) {
    return nodePath
      ? this.flowService.doInvocation(nodePath, message, body, { runInBackground: true })
      : func!(message, body);
  }
}

registerService('Runtime.pub.crossplatform.schedule.service', () => inject(ScheduleService));
