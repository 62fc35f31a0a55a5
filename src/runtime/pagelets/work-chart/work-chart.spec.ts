/*
 * Runs the chart pagelet against a mocked server call and fake time, and checks what ends up in
 * its configuration, in the list of errors and in the number of queries. Drawing is replaced, so
 * `chartConfig` stands for what would show. The scheduler is the real one and runs on the fake
 * timers, so nothing periodic happens until a test moves the time on. `doQuickFind`, `bench` and
 * `fixture` are shared by the tests and set anew for each.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Dialogs } from '@core/dialogs/dialogs';
import { Logger } from '@core/logger';
import type { PageletInit } from '@core/pages/page-base';
import { PublisherEventType } from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { registerService } from '@core/registry/service-registry';
import { AppState } from '@core/state/app-state';
import { ScheduleService } from '@platform/schedule-service';
import { DialogBench } from '@testing/dialog-bench';
import { WorkChartComponent } from './work-chart';

const doQuickFind = vi.fn();
const queryList = ['Open', 'Finished'].map(name => ({ name, sql: `${name} picks` }));
/**
 * An interval below ten, such as 0 or 5, gives a chart without a clock, which leaves the test to
 * search by hand.
 */
const pulling = (interval: number) => ({ dataSource: 'Test.service:WMS', queryList, interval });
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

let bench: DialogBench;
let fixture: ComponentFixture<WorkChartComponent>;

async function show(inputs: Partial<WorkChartComponent>): Promise<WorkChartComponent> {
  // Drawing has to be replaced before `detectChanges`, which runs the hooks that plan the first
  // drawing. `pass(0)` then lets what is due at once, and the promises behind it, run.
  fixture = TestBed.createComponent(WorkChartComponent);
  // Drawing needs a real browser.
  vi.spyOn(fixture.componentInstance, 'onChartConfigChange').mockResolvedValue();
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  await pass(0);
  return fixture.componentInstance;
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2030, 0, 1) });
  // The reset also drops answers that were queued with `mockResolvedValueOnce` and never fetched.
  doQuickFind.mockReset();
  bench = new DialogBench({
    getResource: () => ({ doQuickFind }),
    // Makes one data set of all records: `[{ cases: 4 }]` becomes `{ datasets: [[4]] }`. It throws
    // on an empty reply, to play a transformer that refuses.
    toCases: (_: unknown, { data }: { data: { cases: number }[] }) => {
      if (!data.length) throw new Error('No picks');
      return { datasets: [data.map(({ cases }) => cases)] };
    },
  });
  registerService('Runtime.pub.crossplatform.schedule.service', () => TestBed.inject(ScheduleService));
  // The schedule notes each of its runs.
  vi.spyOn(TestBed.inject(Logger), 'debug').mockReturnValue();
});

it('asks at most every ten seconds, keeps its data after a failure, and no point of a longer answer', async () => {
  const chart = await show({ pullOptions: pulling(0), dataSets: [{ label: 'Cases' }] });
  doQuickFind
    .mockResolvedValueOnce([[9, 8, 7]])
    .mockRejectedValueOnce(new Error('No route'))
    .mockResolvedValue([{ data: [5] }]);
  // In each round the second search comes five seconds after the first and is dropped, so six
  // searches make three queries. The second round meets the failure and keeps the old points; the
  // third puts one point in place of three.
  for (const data of [[9, 8, 7], [9, 8, 7], [5]]) {
    chart.doSearch();
    await pass(5);
    chart.doSearch();
    await pass(5);
    expect(chart.chartConfig.data.datasets).toEqual([{ label: 'Cases', data }]);
  }
  expect(doQuickFind).toHaveBeenCalledTimes(3);
  expect(bench.errors).toEqual(['No route']);
});

it('gives each query its data set when it asks all at once', async () => {
  const chart = await show({ pullOptions: pulling(0), multiQuery: true });
  // The answer is the query's own text and conditions, posing as points, so the result shows which
  // query filled which data set.
  doQuickFind.mockImplementation(async (_message, _params, { sql, conditions }) => [sql, conditions]);
  chart.doSearch();
  await pass(0);
  const conditions = { DefaultPointCut: {} };
  expect(chart.chartConfig.data.datasets).toEqual([
    { data: ['Open picks', conditions] },
    { data: ['Finished picks', conditions] },
  ]);
});

it('takes its labels and its transformer from the settings, drops what that refuses, and blocks no page', async () => {
  const entry = {
    options: { indexAxis: 'y' },
    data: { labels: ['Mon'], datasets: [{ label: 'Cases' }] },
    transformer: 'Test.service:toCases',
  };
  Object.assign(TestBed.inject(AppState).context, { $pageletSettings: { Picks: entry } });
  const blocking = vi.spyOn(TestBed.inject(Dialogs), 'showLoading');
  const chart = await show({ nodePath: 'Picks', pullOptions: pulling(0) });
  doQuickFind.mockResolvedValueOnce([{ cases: 4 }]).mockResolvedValue([]);
  for (const errors of [[], ['No picks']]) {
    chart.doSearch();
    await pass(10);
    expect(chart.chartConfig).toEqual({
      options: { indexAxis: 'y' },
      data: { labels: ['Mon'], datasets: [{ label: 'Cases', data: [4] }] },
    });
    expect(bench.errors).toEqual(errors);
  }
  // The points must land in the chart's copy and not in the settings entry.
  expect(entry.data.datasets).toEqual([{ label: 'Cases' }]);
  expect(blocking).not.toHaveBeenCalled();
});

it('pulls by the clock from ten seconds on, at the pace that was set last, until the chart is gone', async () => {
  const chart = await show({ pullOptions: pulling(5) });
  await pass(20);
  expect(doQuickFind).not.toHaveBeenCalled();

  chart.pullOptions = pulling(30);
  // The scheduler is still at work on the first.
  await Promise.resolve();
  // The restart for ten seconds waits for the one for thirty and then stops its job. Pulls follow
  // at 3, 13, 23, 33 and 43 seconds, five within the 45.
  chart.pullOptions = pulling(10);
  await vi.dynamicImportSettled();
  await pass(45);
  expect(doQuickFind).toHaveBeenCalledTimes(5);

  fixture.destroy();
  await pass(60);
  expect(doQuickFind).toHaveBeenCalledTimes(5);
  expect(vi.getTimerCount()).toBe(0);
});

it('shows what a query answers that takes longer than the clock', async () => {
  doQuickFind.mockImplementation(() => new Promise(answer => setTimeout(answer, 15_000, [[9]])));
  const chart = await show({ pullOptions: pulling(10) });
  await vi.dynamicImportSettled();
  // The question of second 3 is answered at 18, so the tick at 13 is skipped. The one at 23 asks
  // again, and its answer is still due at 35: two calls, one answer shown.
  await pass(35);
  expect(chart.chartConfig.data.datasets).toEqual([{ data: [9] }]);
  expect(doQuickFind).toHaveBeenCalledTimes(2);
});

it('offers for editing a new configuration with the colours that came along', async () => {
  const chart = await show({ type: 'bar' });
  // The order counts: the theme is written into the configuration that the event before it has
  // set.
  const events = Object.entries({ chartConfig: { type: 'line' }, theme: 'office.Red6' }).map(
    ([functionName, value]) => ({ type: PublisherEventType.INVOKE, data: { functionName, args: [value] } }),
  );
  await chart.handlePublisherEvent(events);
  const edit = vi.spyOn(chart, 'doInvocation').mockResolvedValue(null);
  await chart.showOptions();
  const options = { plugins: { colorschemes: { scheme: 'office.Red6' } } };
  expect(edit.mock.lastCall![1]).toMatchObject({ data: { chartConfig: { type: 'line', options } } });
});

it('asks nothing before its body has come, and at once then', async () => {
  const pageletInit = new Subject<PageletInit>();
  await show({ pageletInit, pullOptions: { ...pulling(60), startInstantly: true } });
  await vi.dynamicImportSettled();
  await pass(1);
  pageletInit.next({ body: { zone: 'cold' }, message: new FlowMessage() });
  await pass(1);
  // A single call proves both halves: none before the body came, one soon after, long before the
  // clock's first pull at three seconds.
  expect(doQuickFind.mock.calls.map(([, params]) => params)).toEqual([{ zone: 'cold' }]);
});
