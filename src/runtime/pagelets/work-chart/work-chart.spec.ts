import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { registerService } from '@core/registry/service-registry';
import { DialogBench } from '@testing/dialog-bench';
import { WorkChartComponent } from './work-chart';

const doQuickFind = vi.fn();
const queryList = ['Open', 'Finished'].map(name => ({ name, sql: `${name} picks` }));
const pulling = (interval: number) => ({ dataSource: 'Test.service:WMS', queryList, interval });
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

/** What the scheduler runs, by id. */
const jobs = new Map<string, () => unknown>();
let bench: DialogBench;
let fixture: ComponentFixture<WorkChartComponent>;

async function show(inputs: Partial<WorkChartComponent>): Promise<WorkChartComponent> {
  fixture = TestBed.createComponent(WorkChartComponent);
  // Drawing needs a real browser.
  vi.spyOn(fixture.componentInstance, 'onChartConfigChange').mockResolvedValue();
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  await pass(0);
  return fixture.componentInstance;
}

beforeEach(() => {
  vi.useFakeTimers();
  doQuickFind.mockReset();
  jobs.clear();
  let started = 0;
  bench = new DialogBench({ getResource: () => ({ doQuickFind }) });
  registerService('Runtime.pub.crossplatform.schedule.service', () => ({
    startInterval: (_: unknown, { func }: { func: () => unknown }) => (
      jobs.set(`job ${++started}`, func),
      `job ${started}`
    ),
    stopInterval: (_: unknown, { intervalId }: { intervalId: string }) => jobs.delete(intervalId),
  }));
});

afterEach(() => vi.useRealTimers());

it('asks at most every ten seconds, keeps its data after a failure, and no point of a longer answer', async () => {
  const chart = await show({ pullOptions: pulling(0), dataSets: [{ label: 'Cases' }] });
  doQuickFind
    .mockResolvedValueOnce([[9, 8, 7]])
    .mockRejectedValueOnce(new Error('No route'))
    .mockResolvedValue([{ data: [5] }]);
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
  doQuickFind.mockImplementation(async (_message, _params, { sql, conditions }) => [sql, conditions]);
  chart.doSearch();
  await pass(0);
  const conditions = { DefaultPointCut: {} };
  expect(chart.chartConfig.data.datasets).toEqual([
    { data: ['Open picks', conditions] },
    { data: ['Finished picks', conditions] },
  ]);
});

it('pulls by the clock from ten seconds on, with one job that ends with the chart', async () => {
  const chart = await show({ pullOptions: pulling(5) });
  expect(jobs.size).toBe(0);
  for (const interval of [10, 20]) {
    chart.pullOptions = pulling(interval);
    await pass(0);
  }
  expect([...jobs.keys()]).toEqual(['job 2']);
  await jobs.get('job 2')!();
  expect(doQuickFind).toHaveBeenCalledOnce();
  fixture.destroy();
  await pass(0);
  expect(jobs.size).toBe(0);
});
