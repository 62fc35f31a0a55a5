import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { pause } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { Logger } from '@core/logger';
import { writeDate } from '@core/records/date-patterns';
import { FlowMessage } from '@core/records/flow-message';
import { ResponseMessage } from '@core/records/reply';
import { provideTranslateService } from '@ngx-translate/core';
import { ScheduleService } from './schedule-service';

const message = new FlowMessage({ zone: 'A' });
const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

const logger = { debug: vi.fn(), error: vi.fn() };
let schedule: ScheduleService;
let runs: string[];

/** A job that notes when it runs. */
const job = (name = '', pattern = 'hh:mm:ss') => ({
  func: async () => runs.push(`${name}${writeDate(new Date(), pattern)}`),
});
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms + 10);

beforeEach(() => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideTranslateService(), { provide: Logger, useValue: logger }],
  });
  schedule = TestBed.inject(ScheduleService);
  runs = [];
  vi.useFakeTimers({ now: new Date(2024, 0, 2, 7, 0, 10) });
});

it.each([
  [30, 1, ['07:00:10', '07:00:30', '07:01:00']],
  [90, 2, ['07:00:10', '07:01:00', '07:02:00']],
  [300, 10, ['07:00:10', '07:05:00', '07:10:00']],
  [7200, 180, ['07:00:10', '08:00:00', '10:00:00']],
  [172_800, 24 * 60, ['07:00:10', '00:00:00']],
])('runs at once and then every %i seconds, by the clock', async (interval, minutes, expected) => {
  await schedule.startInterval(message, { interval, ...job() });
  await wait(minutes * MINUTE);
  expect(runs).toEqual(expected);
});

it('lets jobs of one rhythm share their turns, and stops each by itself', async () => {
  const first = await schedule.startInterval(message, { interval: 60, ...job('A ') });
  for (const name of ['B ', 'again '])
    await schedule.startInterval(message, { interval: 60, intervalId: 'b', ...job(name) });
  await wait(MINUTE);
  await schedule.stopInterval(message, { intervalId: first });
  await wait(MINUTE);
  await schedule.stopInterval(message, { intervalId: 'b' });
  await wait(MINUTE);
  expect(runs).toEqual(['A 07:00:10', 'A 07:01:00', 'B 07:01:00', 'B 07:02:00']);
  expect(vi.getTimerCount()).toBe(0);
});

it('stops a job whose start still waits for the parser', async () => {
  const started = schedule.startInterval(message, { interval: 60, intervalId: 'a', ...job() });
  await Promise.all([started, schedule.stopInterval(message, { intervalId: 'a' })]);
  await wait(MINUTE);
  expect(runs).toEqual([]);
});

it.each([
  [new Date(2024, 0, 2, 7, 2), ['07:00:10', '07:01:00', '07:02:00']],
  [new Date(2023, 0, 1), ['07:00:10']],
])('delivers the last run of a schedule that ends at %s', async (endDate, expected) => {
  await schedule.startCron(message, { cron: '* * * * *', endDate, ...job() });
  await wait(5 * MINUTE);
  expect(runs).toEqual(expected);
});

it('logs that the last run of a schedule has failed', async () => {
  const func = () => pause(MINUTE).then(() => Promise.reject(new Error('No network')));
  await schedule.startCron(message, { cron: '* * * * *', endDate: new Date(2023, 0, 1), func });
  await wait(MINUTE);
  expect(logger.error).toHaveBeenCalledWith('No network');
});

it('waits a month for a monthly job', async () => {
  await schedule.startCron(message, { cron: '0 6 1 * *', ...job('', 'MM-DD hh:mm') });
  await wait(31 * DAY);
  expect(runs).toEqual(['01-02 07:00', '02-01 06:00']);
});

it('runs a job once for all the times that the device has slept through', async () => {
  await schedule.startInterval(message, { interval: 10, ...job('', 'hh:mm') });
  await wait(0);
  vi.setSystemTime(new Date(2024, 0, 2, 15, 0, 3));
  await wait(20_000);
  expect(runs).toEqual(['07:00', '15:00', '15:00']);
});

it('calls a service in the background, also after it has failed', async () => {
  const invoke = vi.spyOn(TestBed.inject(FlowService), 'doInvocation').mockRejectedValue('No network');
  await schedule.startInterval(message, {
    interval: 60,
    nodePath: 'Test:pull',
    params: { rows: 5 },
    ...job(),
  });
  await wait(MINUTE);
  const call = [
    'Test:pull',
    message,
    { response: ResponseMessage.onSuccess(), rows: 5 },
    { runInBackground: true },
  ];
  expect(invoke.mock.calls).toEqual([call, call]);
  expect(runs).toEqual([]);
});

it.each(['often', '61 * * * *', '2030-01-01T00:00:00'])('refuses the expression "%s"', async cron => {
  await expect(schedule.startCron(message, { cron, ...job() })).rejects.toThrow();
  await wait(MINUTE);
  expect(runs).toEqual([]);
});
