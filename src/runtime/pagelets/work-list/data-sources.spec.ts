import type { MatPaginator } from '@angular/material/paginator';
import { Subject } from 'rxjs';
import { QueryTableDataSource, type QueryResult } from './data-sources';
import type { Row } from './row-selection';

/** A list whose server answers when the test says so. */
function openList() {
  vi.useFakeTimers();
  const asked: [conditions: unknown, pageIndex?: number][] = [];
  const answers: Subject<QueryResult | null>[] = [];
  const source = new QueryTableDataSource((_sort, conditions, { pageIndex }) => {
    asked.push([conditions, pageIndex]);
    answers.push(new Subject());
    return answers.at(-1)!;
  });
  const paginator = {
    pageIndex: 2,
    pageSize: 5,
    length: 0,
    page: new Subject<void>(),
    previousPage: vi.fn(),
  };
  source.paginator = paginator as unknown as MatPaginator;
  let rows: Row[] = [];
  source.connect().subscribe(shown => (rows = shown));
  return { source, paginator, asked, answers, rows: () => rows, pause: () => vi.advanceTimersByTime(200) };
}

it('asks nothing before a search, then once for a burst, on the page that was left', () => {
  const { source, paginator, asked, pause } = openList();
  paginator.page.next();
  pause();
  expect(asked).toEqual([]);
  source.conditions = {};
  paginator.page.next();
  pause();
  expect(asked).toEqual([[{}, 2]]);
});

it('a new search starts on the first page, and a late answer to the old one is not shown', () => {
  const { source, paginator, asked, answers, rows, pause } = openList();
  source.conditions = { lot: 'L1' };
  pause();
  source.conditions = { lot: 'L2' };
  pause();
  expect(asked[1]).toEqual([{ lot: 'L2' }, 0]);
  answers[1].next({ data: [{ lot: 'L2' }], total: 120 });
  answers[0].next({ data: [{ lot: 'L1' }], total: 3 });
  expect(rows()).toEqual([{ lot: 'L2' }]);

  paginator.pageIndex = 1;
  paginator.page.next();
  pause();
  answers[2].next({ data: [] });
  expect(asked[2]).toEqual([{ lot: 'L2' }, 1]);
  expect(paginator.length).toBe(120);
});

it('no row of an earlier search stands under new conditions, however slow either is', () => {
  const { source, paginator, answers, rows, pause } = openList();
  source.conditions = { lot: 'L1' };
  pause();
  const found = { data: [{ lot: 'L1' }], total: 1 };
  answers[0].next(found);
  source.conditions = { lot: 'L1' };
  expect([rows(), paginator.length]).toEqual([found.data, 1]);
  source.conditions = { lot: 'L2' };
  answers[0].next(found);
  expect([rows(), paginator.length]).toEqual([[], 0]);
});

it('stops turning when the server fails, and asks again later', () => {
  const { source, asked, answers, rows, pause } = openList();
  source.conditions = {};
  pause();
  expect(source.loading$.value).toBe(true);
  answers[0].error('gone');
  expect(source.loading$.value).toBe(false);
  source.conditions = {};
  pause();
  answers[1].next(null);
  expect([asked.length, rows(), source.loading$.value]).toEqual([2, [], false]);
});
