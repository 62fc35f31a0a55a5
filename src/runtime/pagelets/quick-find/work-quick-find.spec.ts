/*
 * Runs the quick find inside a small host page, with a real list in it and a stub in place of the
 * server. `open` puts settings and route into the app state, creates the host and hands back the
 * parts a test needs. From there a test either calls `search` and looks at the conditions that
 * reached the list's data source, or calls `resultQueryHandler` as the list would and looks at
 * what the stub was asked. Tests about late bookings and failures also move fake timers on,
 * because the list does not send its request at once.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component, Injector, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { MatSort } from '@angular/material/sort';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, firstValueFrom } from 'rxjs';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import { FlowRoute } from '@core/flow/flow-route';
import { initStaticLocator } from '@core/pages/init-static-locator';
import type { PageletInit } from '@core/pages/page-base';
import { FlowMessage } from '@core/records/flow-message';
import { registerService } from '@core/registry/service-registry';
import { AppState } from '@core/state/app-state';
import { WorkListComponent } from '../work-list/work-list';
import type { PointCut, QuickFindOptions } from './quick-find-options';
import { ReferenceName } from './reference-name';
import { WorkQuickFindComponent } from './work-quick-find';

/**
 * Shared by all tests. The third argument of each call is the request itself, which is why the
 * tests read `call[2]` and `lastCall![2]`. The day is plain text here, so a `Date` in a result
 * shows that the filter chain has run.
 */
const server = {
  doQuickFind: vi.fn(async (..._: unknown[]) => [{ lot: 'L1', day: '20260115' }]),
  doQuickFindCount: vi.fn(async (..._: unknown[]) => 12),
};
registerService('Test.resource', () => ({ getResource: () => server }));

/**
 * The host ties names together: `find` and `list` are the keys under which `open` stores settings,
 * `Test.resource` is the registered stub, and `#quickFindResult` is what the quick find queries
 * its content for. Both template names begin with the query's name, Stock. `let-find` receives the
 * quick find itself, so the button prints the picked query.
 */
@Component({
  imports: [ReferenceName, WorkListComponent, WorkQuickFindComponent],
  template: `
    <work-quick-find nodePath="find" dataSource="Test.resource:Stock" [pageletInit]="init">
      <ng-template referenceName="StockConditionTemplate" />
      <ng-template referenceName="StockExtraButtonTemplate" let-find>{{ find.pickedQueryName }}!</ng-template>
      <work-list #quickFindResult nodePath="list" />
    </work-quick-find>
  `,
})
class Host {
  /**
   * Holds a value from the start, so the quick find has its body and message as soon as it
   * subscribes in `ngOnInit`. The body has no `user`, and the preset `nobody` relies on that.
   */
  readonly init = new BehaviorSubject<PageletInit>({
    body: { zones: 'A,B', owner: 'FJORD' },
    message: new FlowMessage(),
  });
  readonly find = viewChild.required(WorkQuickFindComponent);
}

/**
 * `more` is spread last, so it can replace any default, `op` included.
 */
const cut = (name: string, field: string, more: Partial<PointCut>): PointCut => ({
  name,
  templatePath: `stock:${name}`,
  op: 'AND',
  fields: [field],
  ...more,
});
const preset = (name: string, field: string, value: string, more?: Partial<PointCut>) =>
  cut(name, field, { readonly: true, values: { [field]: value }, ...more });

/**
 * The key carries both operator and name: filled with L1, `_=/lot#0` is expected to go out as
 * `isLot`.
 */
const LOT = '_=/lot#0';
const typed = cut('Typed', LOT, { readonly: false });
const owner = preset('Owner', '_=/owner#0', 'body.owner');
const merged = { ...owner, allowMerge: true };
/**
 * With the host's body the expression gives ['A', 'B']. Its own OR must survive the merge, hence
 * the nested group in `inZones`.
 */
const zones = preset('Zones', '_IN/zone#0', "body.zones.split(',')", { allowMerge: true, op: 'OR' });
const nobody = preset('Nobody', '_=/user#0', 'body.user');

const isLot = { name: 'lot', op: '=', value: 'L1' };
const isOwner = { name: 'owner', op: '=', value: 'FJORD' };
const inZones = { op: 'OR', list: [{ name: 'zone', op: 'IN', value: ['A', 'B'] }] };
const all = (...list: object[]) => ({ op: 'AND', list });

/**
 * Settings and route must be in the app state before the component is created, since `ngOnInit`
 * reads both.
 */
function open(pointCut: PointCut[], options?: QuickFindOptions) {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  initStaticLocator(TestBed.inject(Injector));
  const stock = { name: 'Stock', nodePath: 'stock', sql: 'SELECT', countSql: '', sort: { id: 1 }, pointCut };
  const route = new FlowRoute('Search');
  TestBed.inject(AppState).activeFlowRoute = route;
  // `options` comes after the default `queryList`, so a test may bring its own queries. The three
  // fields differ on purpose: `day` is to be read as a date and `photo` is lazy, which keeps it
  // out of the projection.
  TestBed.inject(AppState).context.$pageletSettings = {
    find: { queryList: [stock, { name: 'Other', nodePath: 'other' }], ...options },
    list: { fields: [{ field: 'lot' }, { field: 'day', type: 'datetime' }, { field: 'photo', lazy: true }] },
  };
  const fixture = TestBed.createComponent(Host);
  fixture.detectChanges();
  const find = fixture.componentInstance.find();
  // `doSearch` hands the conditions to the list synchronously, so they can be read without waiting
  // for a request.
  const search = () => {
    find.doSearch();
    return (find.quickFindResult!.dataSource as { conditions?: unknown }).conditions;
  };
  const { init } = fixture.componentInstance;
  return { find, search, route, init, screen: fixture.nativeElement as HTMLElement };
}

// The stub outlives each test, so its recorded calls must go, or counts and `lastCall` would
// include those of earlier tests. Its answers stay.
beforeEach(() => vi.clearAllMocks());

// Each row gives the point cuts, the typed lot and the conditions expected by group name. A
// mergeable preset goes under the operator's group: alone it stands there unwrapped, with a second
// part both are joined by AND. Without a group to join it is left out.
it.each<[string, PointCut[], string, object]>([
  ['nothing to ask', [typed, nobody], '', { DefaultPointCut: {} }],
  ['a preset beside what was typed', [owner, typed], 'L1', { Owner: all(isOwner), Typed: all(isLot) }],
  ['one merged preset alone', [zones, typed], '', { Typed: inZones }],
  ['two merged presets', [merged, zones, typed], '', { Typed: all(isOwner, inZones) }],
  [
    'merged presets and what was typed',
    [typed, merged, zones],
    'L1',
    { Typed: all(isOwner, inZones, isLot) },
  ],
  ['a merged preset with nothing to join', [zones, owner], '', { Owner: all(isOwner) }],
  ['a second group for the operator', [typed, { ...owner, readonly: false }], 'L1', { Typed: all(isLot) }],
])('asks a relational database with %s', (_, pointCuts, lot, conditions) => {
  const { find, search } = open(pointCuts);
  find.holder[LOT] = lot;
  expect(search()).toEqual(conditions);
});

// The conditions must be a copy of what was typed, not a view of the holder, which he goes on
// editing.
it('typing on does not alter the search that runs', () => {
  const { find, search } = open([typed]);
  find.holder[LOT] = 'L1';
  const asked = search();
  find.holder[LOT] = 'L2';
  expect(asked).toEqual({ Typed: all(isLot) });
});

it('asks a document database with one selector, for the fields that the list needs', async () => {
  const { find, search } = open([merged, typed], { databaseType: 'mongo' });
  // Nothing is typed yet, so the preset stands alone; with a lot, each group becomes its own
  // `$and` inside an outer one.
  expect(search()).toEqual({ $and: [{ owner: 'FJORD' }] });
  find.holder[LOT] = 'L1';
  expect(search()).toEqual({ $and: [{ $and: [{ owner: 'FJORD' }] }, { $and: [{ lot: 'L1' }] }] });
  await firstValueFrom(find.resultQueryHandler(null, {}, {}));
  expect(server.doQuickFind.mock.lastCall![2]).toHaveProperty('projection', { lot: 1, day: 1 });
});

it("sends the list's order and page, counts with the first page, and reads dates", async () => {
  const { find } = open([typed]);
  // Stands in for the list. The fourth argument is left out, so the handler decides by the page
  // index whether to count.
  const ask = (pageIndex: number, direction: string) =>
    firstValueFrom(find.resultQueryHandler({ active: 'lot', direction } as MatSort, {}, { pageIndex }));
  const query = { nodePath: 'stock', sql: 'SELECT', conditions: {} };

  expect(await ask(0, 'asc')).toEqual({ data: [{ lot: 'L1', day: new Date(2026, 0, 15) }], total: 12 });
  expect((await ask(2, ''))!.total).toBeUndefined();
  expect(server.doQuickFind.mock.calls.map(call => call[2])).toEqual([
    { ...query, sort: { lot: 1 }, pagination: { pageIndex: 0 } },
    { ...query, sort: { lot: -1 }, pagination: { pageIndex: 2 } },
  ]);
  // One count for two pages, as page 2 does not ask for it. The count request keeps the query's
  // own order `{ id: 1 }`; in the page requests the list's order has replaced it.
  expect(server.doQuickFindCount.mock.calls.map(call => call[2])).toEqual([{ ...query, sort: { id: 1 } }]);
});

it('shows what its transformer makes of the hits, and none when that has failed', async () => {
  const { find } = open([typed]);
  find.transformer = 'Test.service:reshape';
  const reshape = vi.spyOn(find, 'doInvocation').mockResolvedValueOnce({ data: [], total: 1 });
  const ask = () => firstValueFrom(find.resultQueryHandler(null, {}, { pageIndex: 0 }, true));
  expect(await ask()).toEqual({ data: [], total: 1 });
  // The transformer gets the server's result, total 12, before the filter chain runs, together
  // with the quick find as `owner`; hence a partial match.
  expect(reshape.mock.lastCall![1]).toMatchObject({ total: 12, data: [{ lot: 'L1' }] });
  reshape.mockResolvedValueOnce(undefined);
  expect(await ask()).toEqual({});
});

it('follows what is booked late, and leaves the hits when that fails', async () => {
  vi.useFakeTimers();
  const { find, search, route } = open([typed]);
  const list = find.quickFindResult!;
  const showError = vi.spyOn(find, 'showError').mockResolvedValue();
  // A booking triggers a repeat of the last search; the 300 ms let the list send it and draw the
  // answer.
  const bookLate = async () => {
    route.lateBookings.next(1);
    await vi.advanceTimersByTimeAsync(300);
    return list.drawnRows();
  };
  expect(await bookLate()).toEqual([]);
  // `doSearch` notes the search in `cameFrom.view`, and a late booking repeats nothing without
  // that note. This is why the first booking above brought no rows.
  list.cameFrom = {};
  search();
  await vi.advanceTimersByTimeAsync(300);
  server.doQuickFind.mockResolvedValueOnce([{ lot: 'L2', day: '' }]);
  expect(await bookLate()).toMatchObject([{ lot: 'L2' }]);
  server.doQuickFind.mockRejectedValueOnce(new Error('Closed'));
  expect(await bookLate()).toMatchObject([{ lot: 'L2' }]);
  expect(showError).not.toHaveBeenCalled();

  // What had failed before does not become an empty shelf.
  for (const ask of [search, bookLate]) {
    // First his own search fails and is reported, then the repeat fails silently. With no rows and
    // an outcome other than found, the repeat has no hits to fall back on, so the list must still
    // say failed.
    server.doQuickFind.mockRejectedValueOnce(new Error('Closed'));
    ask();
    await vi.advanceTimersByTimeAsync(300);
    expect(list.source().outcome()).toBe('failed');
  }
  expect(showError).toHaveBeenCalledOnce();
  showError.mockClear();

  // A page that he turns meanwhile is a question of his own.
  server.doQuickFind.mockReturnValueOnce(new Promise(() => undefined));
  // The repeat takes the standing hits with it and stays unanswered. The page turned next finds
  // none, so its failure is shown and leaves no rows.
  await bookLate();
  server.doQuickFind.mockRejectedValueOnce(new Error('Closed'));
  expect(await firstValueFrom(find.resultQueryHandler(null, {}, { pageIndex: 1 }))).toEqual({});
  expect(showError).toHaveBeenCalledOnce();

  // What went wrong must not stand over the hits of the next try.
  const dismissToast = vi.spyOn(find, 'dismissToast');
  await firstValueFrom(find.resultQueryHandler(null, {}, { pageIndex: 1 }));
  await firstValueFrom(find.resultQueryHandler(null, {}, { pageIndex: 2 }));
  // The first success clears the failure mark along with the message, so the second has nothing to
  // dismiss.
  expect(dismissToast).toHaveBeenCalledOnce();
});

it('a first search that is repeated for a late booking does not read as an empty shelf when that fails', async () => {
  vi.useFakeTimers();
  const { find, search, route } = open([typed]);
  const list = find.quickFindResult!;
  list.cameFrom = {};
  // The first search never gets an answer; the rejection queued after it meets the repeat.
  server.doQuickFind.mockReturnValueOnce(new Promise(() => undefined));
  server.doQuickFind.mockRejectedValueOnce(new Error('Closed'));
  search();
  await vi.advanceTimersByTimeAsync(300);
  route.lateBookings.next(1);
  await vi.advanceTimersByTimeAsync(300);
  expect(list.source().outcome()).toBe('failed');
});

it('searches again only when the list has finished a change', async () => {
  const { find } = open([typed]);
  let finish!: () => void;
  vi.spyOn(find.quickFindResult!, 'removeListItem').mockReturnValue(new Promise(done => (finish = done)));
  const search = vi.spyOn(find, 'doSearch');
  const removing = find.removeListItem();
  // Gives a search that did not wait for the list the chance to show itself.
  await Promise.resolve();
  expect(search).not.toHaveBeenCalled();
  finish();
  await removing;
  expect(search).toHaveBeenCalledOnce();
});

it.each([
  ['a filter where there is a condition to fill in', [owner, typed], ['Refresh', 'Filter']],
  ['no filter where there is none', [owner], ['Refresh']],
])('offers %s', (_, pointCuts, buttons) => {
  const { screen } = open(pointCuts, { queryStyle: 'popover' });
  const labels = [...screen.querySelectorAll('header button')].map(button => button.ariaLabel);
  // No translations are loaded, so the labels are the keys themselves.
  expect(labels).toEqual(buttons);
});

it('lets the operator pick a preset, no point cut, or another query', async () => {
  const { find, search, screen } = open([merged, typed], { queryStyle: 'popover' });
  expect(screen.textContent).toContain('Stock!');
  find.onPointcutNameChange({ value: 'Owner' });
  expect(search()).toEqual({ Owner: all(isOwner) });
  // An empty choice matches no point cut, and then even the mergeable preset stays out.
  find.onPointcutNameChange({ value: '' });
  expect(search()).toEqual({ DefaultPointCut: {} });

  const picker = vi
    .spyOn(TestBed.inject(PageletDialogs), 'showQueryPicker')
    .mockResolvedValue(find.queryList[1]);
  await find.displayAllConditions();
  expect(picker.mock.lastCall![0].conditionTemplate).toHaveLength(1);
  expect(find.activeBody).toEqual({ nodePath: 'other' });
});

it('Back leads to the very search, whichever query and point cut it was picked from', () => {
  // Spare is the second group he may fill in, so neither the first query nor the first point cut
  // would lead back to it by default.
  const other = {
    name: 'Other',
    nodePath: 'other',
    pointCut: [typed, cut('Spare', LOT, { readonly: false })],
  };
  const { find, search, init } = open([typed], { queryList: [{ name: 'Stock', pointCut: [typed] }, other] });
  // One object plays both parts: the search writes its view into it, and the new page later
  // receives it in its body.
  const cameFrom = (find.quickFindResult!.cameFrom = {});
  find.options = { queryList: [other] };
  find.onPointcutNameChange({ value: 'Spare' });
  find.holder[LOT] = 'L1';
  const asked = search();
  expect(asked).toEqual({ Spare: all(isLot) });

  // As a new page begins.
  find.options = { queryList: [{ name: 'Stock', pointCut: [typed] }, structuredClone(other)] };
  init.next({ body: { cameFrom }, message: new FlowMessage() });
  expect([search(), find.activeBody]).toEqual([asked, { nodePath: 'other' }]);
});
