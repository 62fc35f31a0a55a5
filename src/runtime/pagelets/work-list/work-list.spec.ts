/*
 * Runs the list inside small host components and compares the rows on the page, the events it
 * emits and the calls it makes to its service. Most tests begin with `show`, which prepares
 * settings and spies, sends a first body and returns the handles to work with. They then tap rows,
 * send further bodies or call the list directly. Tests that depend on time install fake timers
 * before `show`, so that the list's own waits run on the same clock.
 */
import { Component, Injector, provideZoneChangeDetection, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatPaginator } from '@angular/material/paginator';
import { MatSort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { provideTranslateService } from '@ngx-translate/core';
import { ReplaySubject, map, of, timer } from 'rxjs';
import { CommonService } from '@core/common/common-service';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import { FlowService } from '@core/flow/flow-service';
import { initStaticLocator } from '@core/pages/init-static-locator';
import type { PageletInit } from '@core/pages/page-base';
import { ListMode, PageletEventType, PublisherEventType, type PageletEvent } from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { AppState } from '@core/state/app-state';
import { ListScreen } from '@testing/list-screen';
import type { QueryHandler } from './data-sources';
import type { WorkListOptions } from './list-options';
import type { Row } from './row-selection';
import { WorkListComponent } from './work-list';

/**
 * Sort and paginator lie in the projected template, so the list has to find them by its content
 * queries and attach them itself.
 */
@Component({
  imports: [MatPaginator, MatSort, MatTableModule, WorkListComponent],
  template: `
    <work-list nodePath="Codes" [pageletInit]="init" [options]="options" [data]="rows">
      <ng-template let-list>
        <table mat-table matSort [dataSource]="list.dataSource">
          <ng-container matColumnDef="code">
            <td *matCellDef="let row" mat-cell>{{ row.code }}</td>
          </ng-container>
          <tr
            *matRowDef="let row; columns: ['code']"
            mat-row
            [class.selected]="row.vSelected"
            (click)="list.toggleSelectRow(row)"
          ></tr>
        </table>
        <mat-paginator [pageSizeOptions]="list.pageSizeOptions" />
      </ng-template>
    </work-list>
  `,
})
class OwnTable {
  /**
   * Replays the latest body, because `show` sends the first one before the list has subscribed.
   * Until a body comes, a list with a `pageletInit` draws nothing.
   */
  readonly init = new ReplaySubject<PageletInit>(1);
  readonly list = viewChild.required(WorkListComponent);
  options: WorkListOptions = {};
  rows: Row[] = [];
}

/**
 * Has neither sort, paginator nor `pageletInit`: the list is ready at once and must attach an
 * empty set of controls by itself after rendering.
 */
@Component({
  imports: [WorkListComponent],
  template: `
    <work-list [data]="[{ code: 'A' }, { code: 'B' }]">
      <ng-template let-list>
        <table>
          <tbody>
            @for (row of list.drawnRows(); track row) {
              <tr>
                <td>{{ row.code }}</td>
              </tr>
            }
          </tbody>
        </table>
      </ng-template>
    </work-list>
  `,
})
class PlainTable {}

const screen = new ListScreen();
const shown = () => screen.codes.join('');

function show(codes: string, options: WorkListOptions = {}, settings?: WorkListOptions) {
  TestBed.configureTestingModule({ providers: [provideZoneChangeDetection(), provideTranslateService()] });
  initStaticLocator(TestBed.inject(Injector));
  // Has to stand before the first change detection, as the list looks up its entry by `nodePath`
  // once, when it starts.
  TestBed.inject(AppState).context.$pageletSettings = { Codes: settings };
  const error = vi.spyOn(TestBed.inject(CommonService), 'showError').mockResolvedValue();
  const service = vi.spyOn(TestBed.inject(FlowService), 'doInvocation');
  const fixture = TestBed.createComponent(OwnTable);
  // Set before the first change detection too, so the list starts with these inputs. Every letter
  // of `codes` becomes a row.
  const user = Object.assign(fixture.componentInstance, {
    rows: [...codes].map(code => ({ code })),
    options: { multiSelect: true, ...options },
  });
  const give = (body = {}) => user.init.next({ body, message: new FlowMessage() });
  give();
  fixture.autoDetectChanges();
  const select = (codes: string) => [...codes].forEach(code => screen.tap(code));
  return { list: user.list(), rows: user.rows, give, select, error, service };
}

it('sorts and pages a table of its own, the same way with every new body', () => {
  const { list, give } = show('BCA', { pageSizeOptions: [2], mode: ListMode.EDIT }, { forceRefresh: true });
  expect([shown(), list.options.mode]).toEqual(['BC', ListMode.EDIT]);
  // Downwards BCA becomes CBA, whose first page of two is CB. The second round sends an equal
  // `sortDef` in a new object, which must not turn the order round.
  for (const _ of [1, 2]) {
    give({ sortDef: { code: 'desc' } });
    expect(shown()).toBe('CB');
  }
});

it('shows its rows where nobody has asked for pages, and the table has none', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(PlainTable);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  expect(shown()).toBe('AB');
});

it('takes a setting without a value for none', () => {
  // The `null!` only satisfies the type check; at run time both are null, and the list has to fall
  // back to no columns and its usual page sizes.
  const { list } = show('A', { fields: null!, pageSizeOptions: null! });
  expect([list.displayedColumns, list.pageSizeOptions]).toEqual([[], [5, 10, 25, 100]]);
});

// The outer array counts events, the inner one rows. Selecting nothing gives no event at all,
// while edit mode hands on the whole list. As the expected rows have no `vSelected`, this also
// proves that marks are gone by then.
it.each([
  [ListMode.SELECTION, '', []],
  [ListMode.SELECTION, 'B', [[{ code: 'B' }]]],
  [ListMode.EDIT, 'B', [[{ code: 'A' }, { code: 'B' }]]],
])('asked to complete in mode %s with "%s" selected, it hands on %j', async (mode, selected, handedOn) => {
  const { list, select } = show('AB', { mode });
  select(selected);
  const results: unknown[] = [];
  // Listens only after the taps, or the events of selecting would be among the results.
  list.onHandle.subscribe(({ data }) => results.push(data));
  await list.handlePublisherEvent({ type: PublisherEventType.PROMPT_COMPLETE });
  expect(results).toEqual(handedOn);
});

it('spins only once the server takes its time, and until it has answered', async () => {
  vi.useFakeTimers();
  const { give } = show('');
  const after = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    return [shown(), !!document.querySelector('mat-progress-spinner')];
  };
  give({
    conditions: {},
    queryHandler: () => timer(1000).pipe(map(() => ({ data: [{ code: 'A' }], total: 1 }))),
  });
  await after(0);
  // The waits add up from left to right to 350, 450 and 1450 ms. The spinner must therefore appear
  // between the first two, and be gone after the answer at 1000 ms.
  expect([await after(350), await after(100), await after(1000)]).toEqual([
    ['', false],
    ['', true],
    ['A', false],
  ]);
});

describe('rows that the server sends two by two, each time as new records', () => {
  async function search(stock: string) {
    vi.useFakeTimers();
    const { list, give, select } = show('', { pageSizeOptions: [2] });
    const server = { stock };
    // Page 1 of ABCD skips two letters and gives CD. The total comes with page 0 alone and is null
    // after that, so the list has to remember it. New objects in every answer mean that a mark
    // cannot survive by identity.
    const queryHandler: QueryHandler = (_sort, _conditions, { pageIndex = 0, pageSize = 0 }) => {
      const codes = [...server.stock].slice(pageIndex * pageSize).slice(0, pageSize);
      return of({ data: codes.map(code => ({ code })), total: pageIndex ? null : server.stock.length });
    };
    const answered = async () => (await vi.advanceTimersByTimeAsync(1000), screen.rows);
    // Hears just the events of `complete`, which come before it returns. Completing also takes the
    // marks off the rows, so call this last in a test.
    const handedOn = () => {
      const results: Row[][] = [];
      const heard = list.onHandle.subscribe(({ data }) => results.push(data));
      list.complete();
      heard.unsubscribe();
      return results.flat().map(({ code }) => code);
    };
    const turn = (way: 'next' | 'previous') => {
      document.querySelector<HTMLElement>(`.mat-mdc-paginator-navigation-${way}`)!.click();
      return answered();
    };
    give({ conditions: {}, queryHandler });
    await answered();
    return { list, server, select, answered, handedOn, turn };
  }

  it('stay marked from page to page, and each is handed on once', async () => {
    const { select, turn, handedOn } = await search('ABCD');
    select('B');
    expect(await turn('next')).toEqual(['C', 'D']);
    select('C');
    expect(await turn('previous')).toEqual(['A', '> B']);
    select('A');
    // The order is that of the taps, not of the rows. B came back as a new record and took the
    // place of the old one, ahead of C.
    expect(handedOn()).toEqual(['B', 'C', 'A']);
  });

  it.each([
    ['Refresh', (list: WorkListComponent) => list.doRefresh(), ['A', '> C'], ['C']],
    ['a new search', (list: WorkListComponent) => (list.conditions = { lot: 'L1' }), ['A', '> C'], ['C']],
  ])('are handed on after %s only if they are still marked there', async (_, ask, rows, result) => {
    const { list, server, select, answered, handedOn } = await search('BCA');
    select('BC');
    // B and C were marked. The new page AC has a record equal to C, which inherits the mark; B is
    // neither there nor on another page, so it drops out.
    server.stock = 'AC';
    ask(list);
    expect(await answered()).toEqual(rows);
    expect(handedOn()).toEqual(result);
  });

  it('are looked for on the pages before when the last page has emptied', async () => {
    const { list, server, turn, answered } = await search('ABCDEFG');
    // Three turns lead to the fourth page, which holds only G. With four rows left that page is
    // empty, and the list must step back to CD; with none left it must settle on an empty page
    // instead of searching on.
    for (const _ of 'BCD') await turn('next');
    server.stock = 'ABCD';
    list.doRefresh();
    expect(await answered()).toEqual(['C', 'D']);
    server.stock = '';
    list.doRefresh();
    expect(await answered()).toEqual([]);
  });
});

it('holds one detail row under each key, and hands on given rows whatever is selected', () => {
  const { list, rows, select } = show('ABC');
  select('A');
  const events: PageletEvent[] = [];
  list.onHandle.subscribe(event => events.push(event));
  const [lot, otherLot, serial]: Row[] = [{ lot: 'L1' }, { lot: 'L2' }, { serial: 'S1' }];
  // A detail lies within its row, which must not take the tap as well.
  const tap = (key: string, detail: Row) => {
    const cell = document.querySelector('td')!;
    // Without `once`, listeners of earlier taps would fire again and toggle their details a second
    // time.
    cell.addEventListener('click', event => list.toggleSelectDetailRow(key, detail, event), { once: true });
    cell.click();
    return ['lots', 'serials'].map(each => list.getDetailSelectionList(each));
  };
  expect(tap('lots', lot)).toEqual([[{ lot: 'L1', vSelected: true }], []]);
  expect(tap('serials', serial)).toEqual([[lot], [serial]]);
  expect(tap('lots', otherLot)).toEqual([[otherLot], [serial]]);
  expect(tap('lots', otherLot)).toEqual([[], [serial]]);
  // The first lot lost its mark when the other took its place, and the other on its second tap.
  // The serial is under a key of its own and keeps its mark.
  expect([lot, otherLot, serial].map(({ vSelected }) => !!vSelected)).toEqual([false, false, true]);

  list.completeOnRow();
  list.completeOnRow(rows[1], rows[2]);
  // One event in all: the detail taps reached no row, the call without rows said nothing, and the
  // selected A was not handed on.
  expect(events).toEqual([{ type: PageletEventType.NAVIGATION_NEXT, data: [{ code: 'B' }, { code: 'C' }] }]);
});

describe('editing', () => {
  // The order of tapping does not count: for DC, C passes B first and D follows, which gives ACDB.
  // Selected rows already at the edge keep their places, so of ABD only D moves up.
  it.each([
    ['moveUpListItem', 'BD', 'BADC'],
    ['moveUpListItem', 'ABD', 'ABDC'],
    ['moveUpListItem', 'DC', 'ACDB'],
    ['moveDownListItem', 'AC', 'BADC'],
    ['moveDownListItem', 'ACD', 'BACD'],
    ['removeListItem', 'DB', 'AC'],
    ['removeListItem', '', 'ABCD'],
  ] as const)('%s of "%s" makes %s of ABCD', async (operation, selected, after) => {
    const { list, select } = show('ABCD');
    select(selected);
    await list[operation]();
    expect(shown()).toBe(after);
  });

  // Exactly one selected row marks the place, and the new row goes before it; with none or two it
  // goes to the end. The caller's array keeps its two rows, since the list works on a copy.
  it.each([
    ['', 'ABX'],
    ['B', 'AXB'],
    ['AB', 'ABX'],
  ])(
    'with "%s" selected a new row makes %s, of a copy where the settings ask for one',
    async (selected, after) => {
      const { list, select, rows } = show('AB', { forceRefresh: true });
      select(selected);
      await list.insertItem({ code: 'X' });
      expect([shown(), rows.length]).toEqual([after, 2]);
    },
  );

  it('refuses a row that repeats the unique columns which it has', async () => {
    const fields = ['code', 'lot'].map(field => ({ field, unique: true }));
    const { list, error } = show('A', { fields });
    // A row is refused when all the unique columns it has agree with a row in the list. That holds
    // for the first, and for the empty one, which has none to differ in. Lot '2' sets the last
    // apart, hence AA and two errors.
    for (const row of [{ code: 'A' }, {}, { code: 'A', lot: '2' }]) await list.insertItem(row);
    expect([shown(), error.mock.calls]).toEqual(['AA', Array(2).fill(['Duplicate record not allowed'])]);
  });

  it('stores the entries of a record as their rows stand', async () => {
    const { list } = show('');
    const record = { tags: { a: 1, b: 2, c: 3 } };
    list.setData(list.getArrayLike(record, 'tags'));
    list.toggleSelectRow(list.data[1]);
    await list.moveUpListItem();
    // Compares entries because `toEqual` on the records themselves would ignore the order of keys,
    // which is the point here.
    expect(Object.entries(record.tags)).toEqual(Object.entries({ b: 2, a: 1, c: 3 }));
  });

  it('replaces a row, of its own or in the field of a record', () => {
    const { list } = show('AB');
    list.setItem(1, { code: 'X' });
    expect(shown()).toBe('AX');
    const record = { lines: [{ code: 'A' }, { code: 'B' }] };
    // This array is a view of the record's field, so replacing a row in the list must show in
    // `record.lines` too.
    list.setData(list.getOrInitArray(record, 'lines'));
    list.setItem(0, { code: 'Y' });
    expect([shown(), record.lines]).toEqual(['YB', [{ code: 'Y' }, { code: 'B' }]]);
  });

  it('changes nothing that its service refuses, and inserts what the service leaves to it', async () => {
    const { list, select, service, error } = show('AB', { CRUD: { nodePath: 'a:b', body: { of: 7 } } });
    select('A');
    service.mockRejectedValue(new Error('Locked'));
    await list.insertItem({ code: 'X' });
    await list.removeListItem();
    expect([screen.rows, error.mock.calls]).toEqual([['> A', 'B'], Array(2).fill([new Error('Locked')])]);

    // Y gets an answer, so the list does not add it. For Z the null leaves the work to the list:
    // it goes before the selected A, making ZAB, and removing A leaves ZB.
    service.mockResolvedValueOnce({ id: 1 }).mockResolvedValue(null);
    await list.insertItem({ code: 'Y' });
    await list.insertItem({ code: 'Z' });
    await list.removeListItem();
    expect(shown()).toBe('ZB');
    expect(service.mock.calls.slice(-2).map(([, , body]) => body)).toEqual([
      { of: 7, owner: list, operation: 'CREATE', value: { code: 'Z' } },
      { of: 7, owner: list, operation: 'DELETE', valueList: [{ code: 'A' }] },
    ]);
  });

  it('gives its service the very rows that go, without the marks of the list', async () => {
    const { list, rows, select, service } = show('AB', { CRUD: { nodePath: 'a:b' } });
    // A copy of the array with the same row objects, unaffected if the list takes rows out of its
    // own.
    const stock = [...rows];
    let left: Row[] = [];
    service.mockImplementation(async (_path, _message, { valueList }) => {
      // `includes` matches by identity, so equal copies would not count as the rows that go. The
      // clone freezes how the remaining rows look at the moment of the call.
      left = structuredClone(stock.filter(row => valueList.includes(row)));
    });
    select('B');
    await list.removeListItem();
    expect([left, shown()]).toEqual([[{ code: 'B' }], 'A']);
  });

  it('calls the service of a row menu only while that is open', async () => {
    const { list, rows, service } = show('AB');
    service.mockResolvedValue(null);
    list.onRowMenuPopup(new Event('click'), rows[1]);
    await list.handleMenuPopup('a:b', { propertyPath: 'lines' });
    list.closePopup();
    await list.handleMenuPopup('a:b');
    // A single call: the one after `closePopup` must not reach the service.
    expect(service.mock.calls.map(([, , body]) => body)).toEqual([
      { owner: list, row: rows[1], propertyPath: 'lines', readonly: false },
    ]);
  });

  it('lets no caller open a field of a read-only list for editing', async () => {
    const { list, give } = show('A');
    const open = vi.spyOn(TestBed.inject(PageletDialogs), 'openPageletDialog').mockResolvedValue(null);
    give({ readonly: true });
    await list.showListField('Tags', 'tags', 'TagList', 'TagForm', { readonly: false }, true);
    await list.showListField('Tags', 'tags', null, null, null, true);
    // Index 7 is the body given to the dialog, where the list's `readonly` overrides the caller's
    // false. The second request names neither list nor form and opens nothing.
    expect(open.mock.calls.map(call => call[7])).toEqual([{ formNodePath: 'TagForm', readonly: true }]);
  });
});
