import type { MatPaginator } from '@angular/material/paginator';
import { Subject } from 'rxjs';
import { QueryTableDataSource, type QueryResult } from './data-sources';
import type { Row } from './row-selection';

/** A list whose server answers when the test says so. */
function openList() {
  // Must come before the source is built, since its constructor connects and starts the first
  // timer.
  vi.useFakeTimers();
  const asked: [conditions: unknown, pageIndex?: number][] = [];
  const answers: Subject<QueryResult | null>[] = [];
  const source = new QueryTableDataSource((_sort, conditions, { pageIndex }) => {
    asked.push([conditions, pageIndex]);
    answers.push(new Subject());
    return answers.at(-1)!;
  });
  // It starts on a restored third page; `previousPage` is a mock and leaves `pageIndex` alone.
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
  // `rows` is a function because each emission replaces the array.
  return { source, paginator, asked, answers, rows: () => rows, pause: () => vi.advanceTimersByTime(200) };
}

it('asks nothing before a search, then once for a burst, on the page that was left', () => {
  const { source, paginator, asked, pause } = openList();
  paginator.page.next();
  pause();
  expect(asked).toEqual([]);
  // An empty record counts as conditions, whereas the initial null ends in EMPTY without a
  // question.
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
  // L2 differs from the L1 asked before, so the page goes from 2 back to 0.
  expect(asked[1]).toEqual([{ lot: 'L2' }, 0]);
  answers[1].next({ data: [{ lot: 'L2' }], total: 120 });
  // The switchMap has left this Subject already, so its rows and its total of 3 go nowhere.
  answers[0].next({ data: [{ lot: 'L1' }], total: 3 });
  expect(rows()).toEqual([{ lot: 'L2' }]);

  paginator.pageIndex = 1;
  paginator.page.next();
  pause();
  // Without a total in the answer, the 120 counted earlier has to stay.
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
  // A new object with equal content asks again but keeps the rows; only different conditions empty
  // the list, and they do so at once, without a pause.
  source.conditions = { lot: 'L1' };
  expect([rows(), paginator.length]).toEqual([found.data, 1]);
  source.conditions = { lot: 'L2' };
  answers[0].next(found);
  expect([rows(), paginator.length]).toEqual([[], 0]);
});

it('stops turning when the server fails, and asks again later', () => {
  const { source, paginator, asked, answers, rows, pause } = openList();
  source.conditions = {};
  pause();
  expect(source.loading$.value).toBe(true);
  // The error is caught inside the single question, so the outer stream lives on and can ask
  // again.
  answers[0].error('gone');
  expect(source.loading$.value).toBe(false);
  source.conditions = {};
  pause();
  answers[1].next(null);
  expect([asked.length, rows(), source.loading$.value]).toEqual([2, [], false]);
  // He comes back to the page that he has left.
  expect(paginator.pageIndex).toBe(2);
});

describe('a page whose answer is lost', () => {
  const rows = Array.from({ length: 5 }, (_, id) => ({ id }));

  /** Someone who has found 25 rows, and sees the first five. */
  async function search() {
    const { source, paginator, asked, answers, pause } = openList();
    paginator.pageIndex = 0;
    source.conditions = {};
    pause();
    answers[0].next({ data: rows, total: 25 });
    // The fields are written before the event, because the source reads them from the paginator
    // when it asks.
    const turn = (page: Partial<typeof paginator>) => {
      Object.assign(paginator, page);
      paginator.page.next();
    };
    // An answer without `data` counts as lost. The second pause would bring out a further question
    // if turning back had caused one, and the count of `asked` would show it.
    const isLost = () => {
      pause();
      answers.at(-1)!.next({});
      pause();
      return [paginator.pageIndex, paginator.pageSize, asked.length];
    };
    return { source, turn, isLost, answers, pause };
  }

  // Two presses within one burst ask once, for page 2, and the loss leads back to page 0, not 1,
  // because only an answer with data moves the page that was reached.
  it.each([
    ['turned once', [{ pageIndex: 1 }]],
    ['turned twice at once', [{ pageIndex: 1 }, { pageIndex: 2 }]],
    ['longer pages', [{ pageSize: 10 }]],
  ])('is asked for by the same press, and by nothing else: %s', async (_, presses) => {
    const { turn, isLost } = await search();
    presses.forEach(turn);
    expect(isLost()).toEqual([0, 5, 2]);
  });

  it('was turned from the page that has come last, or is the first of a new search', async () => {
    const { source, turn, isLost, answers, pause } = await search();
    turn({ pageIndex: 3 });
    pause();
    // These rows make page 3 the one to fall back to when page 4 is lost.
    answers[1].next({ data: rows });
    turn({ pageIndex: 4 });
    expect(isLost()).toEqual([3, 5, 3]);
    // Different conditions forget page 3 and set the index to 0, so the fourth question falls back
    // to page 0.
    source.conditions = { lot: 'L1' };
    expect(isLost()).toEqual([0, 5, 4]);
  });
});

it('whoever chooses longer pages on a page that has not come yet stands there still, when they do not come either', () => {
  const { source, paginator, answers, pause } = openList();
  source.conditions = {};
  pause();
  // The first question, for page 2 with 5 rows, is still open here; it has already fixed where a
  // loss leads back to, and the second one does not overwrite that.
  Object.assign(paginator, { pageIndex: 0, pageSize: 20 });
  paginator.page.next();
  pause();
  answers[1].next({});
  expect([paginator.pageIndex, paginator.pageSize]).toEqual([2, 5]);
});

it('a list that was hidden goes on searching when it comes back', () => {
  const { source, asked, pause } = openList();
  source.conditions = {};
  // Disconnecting within the burst cancels the timer, so the question never goes out.
  source.disconnect();
  pause();
  expect(asked).toEqual([]);
  // The conditions are held in a BehaviorSubject, so subscribing anew replays them and asks
  // without their being set again.
  source.connect();
  pause();
  source.conditions = { lot: 'L1' };
  pause();
  expect(asked.map(([conditions]) => conditions)).toEqual([{}, { lot: 'L1' }]);
});
