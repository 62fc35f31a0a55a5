/*
 * Tests a whole form from outside, as a dialog or page uses it. The host feeds bodies, events and
 * configuration through three subjects and collects what the form reports in results. open() draws
 * a new host and sets the shared variables, tell() sends the form an event, and refuse() gives it
 * a new body marked as refused. Fake timers run throughout, so nothing delayed happens until
 * settle() moves the clock.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component, Injector, viewChild } from '@angular/core';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { ReplaySubject, Subject, firstValueFrom } from 'rxjs';
import { Dialogs } from '@core/dialogs/dialogs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { FlowService } from '@core/flow/flow-service';
import { initStaticLocator } from '@core/pages/init-static-locator';
import type { PageletInit } from '@core/pages/page-base';
import {
  ConfigureType,
  PageletEventType,
  PublisherEventType,
  type PublisherEvent,
} from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { FORM_APPLY_CHANGE_ON_ORIGNAL_BODY_HEADER_KEY } from '@core/records/keys';
import type { OpenRecord } from '@core/records/open';
import { ResponseMessage, errorText } from '@core/records/reply';
import { EntryField } from '../entry/entry-field';
import { WorkFormComponent } from './work-form';

const { FIELD_ADD, FIELD_REMOVE, FIELD_SET, CONFIGURE, INVOKE, PROMPT_COMPLETE } = PublisherEventType;

/** A dialog or page around a form that stands in its content. */
@Component({
  imports: [EntryField, FormsModule, WorkFormComponent],
  template: `
    <work-form
      [pageletInit]="pageletInit"
      [pageletPublisher]="publisher"
      [pageletConfigurePublisher]="configuration"
      [propertyPath]="propertyPath"
      [fields]="fields"
      [defaults]="defaults"
      beforeSubmit="Test.service:check"
      (onHandle)="results.push([$event.type, $event.data, $event.ext])"
    >
      <ng-template let-form>
        <form #tForm="ngForm"><input name="lot" required [(ngModel)]="form.holder.lot" /></form>
        <entry-field [entry]="{ field: 'detail.lot', label: 'Lot' }" [values]="form.holder" />
      </ng-template>
    </work-form>
  `,
})
class Host {
  /**
   * The subject replays its last body, because open() sends one before the form exists.
   */
  readonly pageletInit = new ReplaySubject<PageletInit>(1);
  /**
   * This one replays nothing, so an event reaches the form only after it has been drawn.
   */
  readonly publisher = new Subject<PublisherEvent | PublisherEvent[]>();
  /**
   * All configuration is replayed, also to those who subscribe later.
   */
  readonly configuration = new ReplaySubject<PublisherEvent | PublisherEvent[]>();
  propertyPath = '';
  /**
   * What the form reports and accepts from outside. Settings passed to open() replace this list as
   * a whole.
   */
  fields = ['lot', 'qty', 'serials'];
  defaults: OpenRecord = { qty: 1 };
  readonly results: unknown[][] = [];
  readonly form = viewChild.required(WorkFormComponent);
}

let screen: ComponentFixture<Host>;
let host: Host;
let form: WorkFormComponent;
let toasts: string[];
/**
 * Even at 0 ms this runs the timers that are due and the promises that wait.
 */
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

async function open(body: object, headers: object = {}, settings: Partial<Host> = {}): Promise<void> {
  screen = TestBed.createComponent(Host);
  // The settings must be in place before the first drawing, since the form takes them as its
  // inputs.
  host = Object.assign(screen.componentInstance, settings);
  host.pageletInit.next({ body, message: new FlowMessage({}, headers) });
  screen.autoDetectChanges();
  form = host.form();
  await settle();
  // Whatever the form reports while it opens is dropped, so a test counts only the results of its
  // own steps.
  host.results.length = 0;
}

async function tell(type: PublisherEventType, data?: object, correlationId?: string): Promise<void> {
  host.publisher.next({ type, data, correlationId });
  await settle();
}

/** The server refuses what was entered, and the records are these now. */
async function refuse(body: OpenRecord): Promise<OpenRecord> {
  // The mark refused is what sets this body apart from an ordinary new one, where the entered
  // values would not be kept. The codes are returned as the form would report them.
  host.pageletInit.next({ body, message: new FlowMessage(), refused: {} });
  await settle();
  return form.holder.collectValue();
}

beforeEach(() => {
  vi.useFakeTimers();
  // Both error dialogs write to this list, so a test need not know which of them the form uses.
  toasts = [];
  const toast = async (failure: unknown) => void toasts.push(errorText(failure));
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideTranslateService(),
      {
        provide: Dialogs,
        useValue: {
          showError: toast,
          showTranslatedError: toast,
          // Every question is answered with yes, so no test stops at a confirmation.
          showBasicConfirm: async () => true,
          dismissToast: () => undefined,
        },
      },
    ],
  });
  initStaticLocator(TestBed.inject(Injector));
});

// By default the holder edits a copy: body.lot is still L1 after the change. With the header the
// same assignment reaches the body itself.
it('leaves the record of the page alone, unless the page wants the edits in it', async () => {
  const body = { lot: 'L1' };
  await open(body);
  form.holder['lot'] = 'L2';
  expect(body.lot).toBe('L1');
  await open(body, { [FORM_APPLY_CHANGE_ON_ORIGNAL_BODY_HEADER_KEY]: true });
  form.holder['lot'] = 'L2';
  expect(body.lot).toBe('L2');
});

// The result is the record at "line" and not the whole body. It lacks id, which is not among the
// fields, and has qty from the defaults; the path travels beside it as the third part of the
// event.
it('edits the record at its path and says which it is', async () => {
  await open({ line: { lot: 'L1', id: 7 } }, {}, { propertyPath: 'line' });
  host.publisher.next({ type: PROMPT_COMPLETE, data: null });
  await settle();
  expect(host.results).toEqual([
    [PageletEventType.NAVIGATION_NEXT, { lot: 'L1', qty: 1 }, { propertyPath: 'line' }],
  ]);
});

// Two of these events must change nothing: secret is not a field of the form, and the path "other"
// is not that of this form. Adding first and second to a list that already holds first leaves it
// with two rows and not three.
it('takes values from outside into its own fields only', async () => {
  const [first, second] = [{ code: 'S1' }, { code: 'S2' }];
  await open({ serials: [first] });
  await tell(FIELD_SET, { field: 'lot', value: 'L3' });
  await tell(FIELD_SET, { field: 'secret', value: 1 });
  await tell(FIELD_SET, { propertyPath: 'other', field: 'qty', value: 9 });
  await tell(FIELD_ADD, { field: 'serials', value: [first, second] });
  expect(form.holder.collectValue()).toEqual({ lot: 'L3', qty: 1, serials: [first, second] });
  await tell(FIELD_REMOVE, { field: 'serials', value: [first] });
  expect(form.holder.collectValue()).toEqual({ lot: 'L3', qty: 1, serials: [second] });
});

describe('a record inside', () => {
  const lots = ['A', 'B'];
  // The changes replace whole values at the top level, so a case that alters only box.id has to
  // give lots again.
  const aDetail = (changes: object = {}) => ({ lot: 'L1', batch: 'B1', box: { id: 1, lots }, ...changes });
  const fields = ['detail.lot', 'detail.batch', 'detail.box.id', 'detail.box.lots'];

  // Each case writes to one path inside detail in its own way. The expected record differs from
  // the original in that one value, which shows that the write has not replaced detail or box with
  // a record of a single field. Reset empties detail.lot, the one path of the four that has an
  // entry.
  it.each<[string, () => unknown, object]>([
    ['Reset', () => form.resetForm(), { lot: null }],
    ['a message', () => tell(FIELD_SET, { field: 'detail.box.id', value: 2 }), { box: { id: 2, lots } }],
    [
      'a service',
      async () => {
        // The call registers the listener for "id", and the message then plays the service's
        // reply.
        await form.invokeInputService('detail.lot', 'detail.lot', 'Test.service:read', 'id');
        TestBed.inject(AppMessageReceiver).onPlainMessage('', ResponseMessage.onSuccess('', 'L2'), 'id');
      },
      { lot: 'L2' },
    ],
    ['a code editor', () => form.setCode('detail.lot', 'text', 'L2'), { lot: 'L2' }],
    ['its default', () => (host.defaults = { 'detail.box.id': 2 }), { box: { id: 2, lots } }],
  ])('gets from %s what is meant for one of its fields, and keeps the others', async (_, change, changes) => {
    vi.spyOn(TestBed.inject(FlowService), 'doInvocation').mockResolvedValue(undefined);
    await open({ detail: aDetail() }, {}, { fields });
    await change();
    // The case of the default only assigns a property of the host, so the view is marked for the
    // next detection to hand it to the form.
    screen.changeDetectorRef.markForCheck();
    await settle(100);
    expect(form.holder.collectValue()).toEqual({ detail: aDetail(changes) });
    // A null in the field shows as an empty input.
    expect(document.querySelector<HTMLInputElement>('[name="detail.lot"]')!.value).toBe(
      form.holder['detail'].lot ?? '',
    );
  });

  // Here detail is reported whole while the default names a path inside it: L1 becomes L2, and
  // batch and box stay.
  it('keeps its other fields when the default is for the whole of it', async () => {
    await open({ detail: aDetail() }, {}, { fields: ['detail'], defaults: { 'detail.lot': 'L2' } });
    expect(form.holder.collectValue()).toEqual({ detail: aDetail({ lot: 'L2' }) });
  });

  // The first refusal returns the very record that the form works on, where L2 no longer differs
  // from the body; it must still count as entered afterwards. The second brings L9, B2 and the
  // list C: the entered L2 stays and the rest is taken over.
  it('keeps what the operator has entered when that is refused, and shows the rest as it is now', async () => {
    await open({ detail: aDetail() }, {}, { fields });
    let shown = '';
    form.getOrInitArray('detail.box.lots').subscribe(rows => (shown = rows.join()));
    form.holder['detail.lot'] = 'L2';
    // The flow's own record, which the form has changed, and then others.
    await refuse(form.body);
    const now = { lot: 'L9', batch: 'B2', box: { id: 2, lots: ['C'] } };
    expect(await refuse({ detail: now })).toEqual({ detail: { ...now, lot: 'L2' } });
    expect(shown).toBe('C');
    // The pushed row makes the list an entered value as well. The last refusal therefore leaves C
    // and D in place of A and B, while batch and box.id come from the new body.
    form.fieldGetOrInitArray('detail.box.lots').push('D');
    const detail = aDetail({ lot: 'L2', box: { id: 1, lots: ['C', 'D'] } });
    expect(await refuse({ detail: aDetail() })).toEqual({ detail });
  });
});

// A list takes the event and a record ignores it: adding B to { size: 'A' } changes nothing. The
// raw value of each row is compared with Object.values(after), which fits both kinds.
it.each([
  ['a list', ['A'], FIELD_ADD, ['B'], ['A', 'B']],
  ['a list', ['A'], FIELD_REMOVE, ['A'], []],
  ['a list', ['A'], FIELD_SET, null, []],
  ['a record', { size: 'A' }, FIELD_ADD, ['B'], { size: 'A' }],
])('%s of plain values %j shows after %s of %j what it holds', async (_, serials, type, value, after) => {
  await open({ serials });
  const rows = Array.isArray(serials) ? form.getArrayOfObjectLike('serials') : form.getArrayLike('serials');
  let shown: unknown;
  rows.subscribe(list => (shown = list.map(row => row._list_value_)));
  await tell(type, { field: 'serials', value });
  // The list is refreshed with a delay, so the rows are read only after another step of the clock.
  await settle();
  expect([form.holder['serials'], shown]).toEqual([after, Object.values(after)]);
});

// The holder shows Active where the form reports A. The second body brings B and must win, so the
// shown text is not mistaken for something that the operator has entered.
it('keeps codes that it shows as texts, when something is refused', async () => {
  await open({ lot: 'A' });
  form.initValueMap('lot', { A: 'Active', B: 'Blocked' });
  for (const [lot, shown] of [
    ['A', 'Active'],
    ['B', 'Blocked'],
  ])
    expect([(await refuse({ lot }))['lot'], form.holder['lot']]).toEqual([lot, shown]);
});

it('lets a host say whether the last open entry submits', async () => {
  await open({});
  await tell(INVOKE, { functionName: 'autoCommit', args: [false] });
  expect(form.autoCommit).toBe(false);
});

// Three changes in a row give one notice. Its oldValue is L12, the value before the last change,
// and not the one before the burst. The change to "unheard" comes before the watch options and is
// not told at all.
it('tells the last change of a burst, to those who asked for it', async () => {
  const heard: unknown[] = [];
  TestBed.inject(AppMessageReceiver).addCorrelationListener(
    '42',
    event => heard.push(event.response.data),
    {},
  );
  await open({ lot: 'L' });
  form.holder['lot'] = 'unheard';
  const data = { type: ConfigureType.WatchOptions, value: { extended: { line: 7 } } };
  const watchedFromHereOn = { type: CONFIGURE, data, correlationId: '42' };
  host.configuration.next(watchedFromHereOn);
  // A dialog that opens from the form hears of it, too.
  expect(await firstValueFrom(form.pageletConfigurePublisher!)).toEqual(watchedFromHereOn);
  for (const lot of ['L1', 'L12', 'L123']) form.holder['lot'] = lot;
  // The notice goes out only after a quiet time, which has passed after these 100 ms.
  await settle(100);
  expect(heard).toEqual([{ field: 'lot', oldValue: 'L12', line: 7 }]);
});

describe('with a service that has the last word', () => {
  const refusal = { field: 'lot', msg: 'Lot is blocked' };

  // Each row gives the service's answer, the messages that are shown and the number of results.
  // Only an empty list of complaints lets the submit through; a complaint and a failing service
  // both keep it back and show their text.
  it.each([
    ['passes', { validationResults: [] }, [], 1],
    ['is refused', { validationResults: [refusal] }, ['Lot is blocked'], 0],
    ['waits when the service fails', new Error('No route'), ['No route'], 0],
  ])('a submit %s', async (_, answer, shown, results) => {
    const flowService = TestBed.inject(FlowService);
    // The service path of beforeSubmit has to count as known, and its answer is then given by the
    // mock below.
    vi.spyOn(flowService, 'hasService').mockReturnValue(true);
    vi.spyOn(flowService, 'doInvocation').mockImplementation(async () => {
      if (answer instanceof Error) throw answer;
      return answer;
    });
    await open({ lot: 'L1' });
    form.submit();
    await settle();
    expect(toasts).toEqual(shown);
    expect(host.results).toHaveLength(results);
  });
});
