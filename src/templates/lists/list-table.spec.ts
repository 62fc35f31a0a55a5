/*
 * Draws a `list-table` inside a `work-list` and checks what the operator sees and what the list
 * reports. `show` puts the given rows, options and table into the host `ListUser`, which collects
 * the events of the list. Tests read and tap through `ListScreen`, where a row is its cells joined
 * by a bar and `>` marks a chosen one. `heard` empties the collected events, so a test that needs
 * the work list takes it from `events[0]` first.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, NEVER, of, throwError } from 'rxjs';
import type { PageletEvent } from '@core/records/events';
import type { QueryHandler } from '@pagelets/work-list/data-sources';
import type { WorkListOptions } from '@pagelets/work-list/list-options';
import type { Row } from '@pagelets/work-list/row-selection';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { ListScreen } from '@testing/list-screen';
import { ListTable } from './list-table';
import type { ListTableDef } from './list-table-def';

@Component({
  imports: [ListTable, WorkListComponent],
  template: `
    <work-list
      [options]="options"
      [data]="rows"
      [pagination]="page"
      [queryHandler]="search"
      [conditions]="asked"
      (onHandle)="events.push($event)"
    >
      <ng-template><list-table [table]="table" /></ng-template>
    </work-list>
  `,
})
class ListUser {
  rows: Row[] = [];
  options: WorkListOptions = { hasPaginator: false };
  page = {};
  search?: QueryHandler;
  asked?: object;
  table: ListTableDef = { tapSelects: true, columns: [{ field: 'code', header: 'Code', sorts: true }] };
  events: PageletEvent[] = [];
}

function show(given: Partial<ListUser>) {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(ListUser);
  // Assigned ahead of the first change detection, so the list starts with these values instead of
  // receiving them as a change.
  const user = Object.assign(fixture.componentInstance, given);
  fixture.autoDetectChanges();
  // Each call returns what came since the last one; the event of the list's own start is left out.
  const heard = () =>
    user.events
      .splice(0)
      .filter(({ type }) => type !== 'PAGELET_INITIALIZED')
      .map(({ type, data }) => [type, data]);
  const leave = () => fixture.destroy();
  return { user, list: new ListScreen(), heard, leave, settle: () => fixture.whenStable() };
}

const codes = (...all: string[]): Row[] => all.map(code => ({ code }));

it('shows every kind of cell as the floor reads it', () => {
  const { list } = show({
    table: {
      // `Number` makes '900' and 900 alike. A row without a status gives NaN, which is not 900, so
      // it can be chosen and keeps its button.
      canChoose: ({ status }) => Number(status) !== 900,
      columns: [
        { field: 'code', header: 'Code' },
        { field: 'quantity', header: '', cell: 'cases' },
        { field: 'status', header: '', cell: 'finished' },
        { field: 'unit', header: '', cell: 'translated' },
        { field: 'submitHolder', header: '', cell: 'select' },
      ],
    },
    rows: [
      { code: 'A', quantity: 25, csQty: '12', status: 100, unit: 'CS' },
      { code: 'B', quantity: 7, csQty: 12, status: '900', unit: 12 },
      { code: 0, quantity: 7.5, csQty: 0, status: 900 },
      { quantity: 30 },
    ],
  });
  // 25 at 12 a case is two cases and one left; 7 fills no case, and a `csQty` of 0 or none leaves
  // eaches alone. The code 0 must show as 0, not as a blank.
  expect(list.rows).toEqual([
    'A | 2Case 1Each | Not finished | CS | check',
    'B | 7Each | Finished | 12 | ',
    '0 | 7.5Each | Finished |  | ',
    ' | 30Each | Not finished |  | check',
  ]);
});

it('one tap selects a row, a tap on another moves on, and a second tap lets it go', () => {
  const [a, b] = codes('A', 'B');
  const { list, heard } = show({ rows: [a, b] });
  list.tap('A');
  expect(list.rows).toEqual(['> A', 'B']);
  list.tap('B');
  expect(list.rows).toEqual(['A', '> B']);
  list.tap('B');
  expect(list.rows).toEqual(['A', 'B']);
  // Choosing reports an array, letting go the bare row. Moving from A to B sends no cancel for A.
  expect(heard()).toEqual([
    ['SELECTION_DONE', [a]],
    ['SELECTION_DONE', [b]],
    ['SELECTION_CANCEL', b],
  ]);
});

it('a button hands its row on with every press, unmarked and in a list of its own', () => {
  const [a, b] = codes('A', 'B');
  const { list, user, heard } = show({
    rows: [a, b],
    options: { hasPaginator: false, immediateSubmit: true },
    table: {
      columns: [
        { field: 'code', header: '', cell: 'code' },
        { field: 'submitHolder', header: '', cell: 'select' },
      ],
    },
  });
  list.press('A');
  // The last two events must carry separate arrays, so a receiver that changes its own leaves the
  // other as it was.
  const [done, next] = user.events.slice(-2);
  expect(done.data).not.toBe(next.data);
  expect(list.rows).toEqual(['A | check', 'B | check']);
  list.press('A');
  list.press('B');
  // The `select` button passes `true` to `toggleSelectRow`, so the second press on A hands it on
  // again instead of letting it go.
  const handedOn = heard().filter(([type]) => type === 'NAVIGATION_NEXT');
  expect(handedOn.map(([, rows]) => rows)).toEqual([[a], [a], [b]]);
  list.tap('A');
  expect(heard()).toEqual([]);
});

it('in the list of a field a chosen row stays marked for the buttons there, until a second tap', async () => {
  const [a, b] = codes('A', 'B');
  const options = { hasPaginator: false, immediateSubmit: true };
  const { user, list, heard, leave } = show({ rows: [a, b], options });
  const workList: WorkListComponent = user.events[0].data;
  // The path makes this the list of a field: with `immediateSubmit` the row is handed on and still
  // keeps its mark.
  workList.propertyPath = 'lines';
  list.tap('A');
  expect([list.rows, heard().map(([type]) => type)]).toEqual([
    ['> A', 'B'],
    ['SELECTION_DONE', 'NAVIGATION_NEXT'],
  ]);
  list.tap('A');
  await workList.removeListItem();
  expect([list.rows, heard()]).toEqual([['A', 'B'], [['SELECTION_CANCEL', a]]]);
  list.tap('B');
  leave();
  // B was still chosen when the list was destroyed. The row objects outlive the list, so no mark
  // may stay on them.
  expect([a, b]).toEqual(codes('A', 'B'));
});

it('a row that comes with a mark is let go where several can be chosen', () => {
  // The mark sits on the row itself, and the list has to take it as chosen before any tap: the
  // first one cancels.
  const a = { code: 'A', vSelected: true };
  const { list, heard } = show({ rows: [a], options: { hasPaginator: false, multiSelect: true } });
  list.tap('A');
  expect([list.rows, heard()]).toEqual([['A'], [['SELECTION_CANCEL', a]]]);
});

it('hands on what is chosen of the rows that still stand there', () => {
  const [a, b, c] = codes('A', 'B', 'C');
  const { user, list, heard } = show({
    rows: [a, b, c],
    options: { hasPaginator: false, multiSelect: true },
  });
  const workList: WorkListComponent = user.events[0].data;
  ['A', 'B', 'C'].forEach(code => list.tap(code));
  // A was chosen but is gone from the new rows; B and C are the same objects and keep their marks.
  user.rows = [b, c];
  expect(list.rows).toEqual(['> B', '> C']);
  heard();
  workList.complete();
  expect(heard()).toEqual([['NAVIGATION_NEXT', [b, c]]]);
  workList.clearSelection();
  workList.complete();
  expect(list.rows).toEqual(['B', 'C']);
  expect(heard().filter(([type]) => type === 'NAVIGATION_NEXT')).toEqual([]);
});

it('draws nothing anew when a key lets go of what is chosen, and nothing is', () => {
  const { user, list } = show({ rows: codes('A', 'B') });
  const workList: WorkListComponent = user.events[0].data;
  list.tap('A');
  const draw = vi.fn();
  workList.marked.subscribe(draw);
  // This call lets go of A and may notify; the count is then reset, and the second call must stay
  // silent.
  workList.clearSelection();
  draw.mockClear();
  workList.clearSelection();
  expect([draw.mock.calls, list.rows]).toEqual([[], ['A', 'B']]);
});

it('sorts by the field behind a header and keeps to the rows that are tapped', () => {
  const [b, a] = codes('B', 'A');
  const { list, heard } = show({ rows: [b, a] });
  list.sortBy('Code');
  expect(list.rows).toEqual(['A', 'B']);
  list.tap('A');
  expect(heard()).toEqual([['SELECTION_DONE', [a]]]);
});

it.each(['at once', 'late'])(
  'comes back to the last page that still exists when its rows come %s',
  async when => {
    const rows = codes('1', '2', '3', '4', '5', '6', '7', '8');
    // Eight rows at three a page fill the pages 0 to 2, so index 9 falls back to 2, which holds 7
    // and 8.
    const page = { pageIndex: 9, pageSize: 3 };
    const options = { immediateSubmit: true, pageSizeOptions: [3] };
    const { user, list, settle } = show({ rows: when === 'late' ? [] : rows, page, options });
    await settle();
    user.rows = rows;
    void list.rows;
    await settle();
    expect(list.rows).toEqual(['7', '8']);
    list.tap('7');
    expect(page).toEqual({ pageIndex: 2, pageSize: 3 });
  },
);

describe('a list without rows says why', () => {
  // An answer without `data` and a search that ends without an answer count as failures, just like
  // an error; an empty `data` does not.
  it.each<[string, QueryHandler, string]>([
    ['nothing was found', () => of({ data: [], total: 0 }), 'No matching record found'],
    ['the search has failed', () => throwError(() => 'gone'), 'The search has failed. Search again.'],
    ['the failure was shown before', () => of({}), 'The search has failed. Search again.'],
    ['nobody could be asked', () => EMPTY, 'The search has failed. Search again.'],
    ['the server hangs', () => NEVER, 'The search is running.'],
  ])('%s', async (_, search, note) => {
    vi.useFakeTimers();
    const { list, user } = show({ search });
    expect(list.note).toBe('');
    const after = (asked: object) => {
      user.asked = asked;
      void list.note;
      return vi.advanceTimersByTimeAsync(500);
    };
    await after({ lot: 'L1' });
    expect(list.note).toBe(note);
    // New conditions must lead to a fresh search after each of these outcomes, even while the
    // hanging one has not ended.
    user.search = () => of({ data: codes('A') });
    await after({ lot: 'L2' });
    expect([list.note, list.rows]).toEqual(['', ['A']]);
  });

  it('where it was given none, or its filter hides them', () => {
    const { list, user } = show({});
    expect(list.note).toBe('The list is empty.');
    const workList: WorkListComponent = user.events[0].data;
    // With `keep` returning nothing the list has a row but draws none, which needs another note
    // than a list that was given none.
    const filter = vi.spyOn(workList.filters, 'keep').mockReturnValue([]);
    user.rows = codes('A');
    expect(list.note).toBe('The filter hides all rows.');
    filter.mockRestore();
    workList.doFilter();
    expect([list.note, list.rows]).toEqual(['', ['A']]);
  });
});

it('a list that scrolls by itself stands when it has other rows', () => {
  vi.useFakeTimers();
  const scrollBy = (Element.prototype.scrollBy = vi.fn());
  const table = { columns: [{ field: 'code', header: 'Code' }], scrollPanel: true };
  const { user, list } = show({ rows: codes('A'), table });
  document.querySelector<HTMLElement>('scroll-panel button')!.click();
  vi.advanceTimersByTime(200);
  expect(scrollBy).toHaveBeenCalled();
  for (const rows of [[], codes('B')]) {
    user.rows = rows;
    expect(list.rows).toEqual(rows.map(({ code }) => code));
  }
  // Forgets the scrolls made so far: what counts is that none follows the change of rows.
  scrollBy.mockClear();
  vi.advanceTimersByTime(200);
  expect(scrollBy).not.toHaveBeenCalled();
});

it('the next page begins with its first row, however far down he has read', () => {
  const { list } = show({ rows: codes('A', 'B', 'C', 'D'), options: { pageSizeOptions: [2] } });
  const scroller = document.querySelector('.tableContainer')!;
  // Scrolled down on the first page, so the 0 below shows that paging resets it.
  scroller.scrollTop = 60;
  document.querySelector<HTMLElement>('.mat-mdc-paginator-navigation-next')!.click();
  expect([list.codes, scroller.scrollTop]).toEqual([['C', 'D'], 0]);
});

it('shows the head of a long list at once and the rest while the operator reads', () => {
  vi.useFakeTimers();
  const { list } = show({ rows: codes(...Array.from({ length: 1000 }, (_, i) => `A-${i}`)) });
  // The limit doubles while it is below 100 and then grows by 100. A window 768 high begins with
  // 11 rows, goes on with 22, 44, 88, 176 and 276, and passes 1000 at the thirteenth step.
  const lengths = Array.from({ length: 16 }, () => {
    vi.advanceTimersByTime(100);
    return list.rows.length;
  });
  expect(lengths[0]).toBeLessThan(200);
  expect(lengths.at(-1)).toBe(1000);
});
