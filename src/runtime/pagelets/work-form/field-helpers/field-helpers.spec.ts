/*
 * Exercises the field helpers through a real form: the host draws a WorkFormComponent, open()
 * creates it and keeps it in the shared variable form, and the tests call the form's own methods.
 * Services are the three mocks in service, which the bench is built with for each test. A test
 * then reads what the form holds, what the inputs show and what the mocks were called with. List
 * refreshes and late replies arrive asynchronously, so a check has to follow a pause or a step of
 * the fake timers.
 */
import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { BehaviorSubject } from 'rxjs';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { pause } from '@core/events/timing';
import type { PageletInit } from '@core/pages/page-base';
import { ConfigureType, PublisherEventType } from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { ResponseMessage } from '@core/records/reply';
import { DialogBench } from '@testing/dialog-bench';
import { draw } from '@testing/page-screen';
import { EntryField } from '../../entry/entry-field';
import { FormEntryDirective } from '../../entry/form-entry';
import { WorkFormComponent } from '../work-form';

/**
 * The content covers three ways to show a field: lot is a bare input that nothing binds to the
 * holder, photo is bound by ngModel, and place is drawn by an entry-field. The entries stand in
 * that order, so "entry_0" is lot. The maxlength of lot is there to be read as an option for a
 * service. The fields serials and size have no entry and are reached through the helpers alone.
 */
@Component({
  imports: [EntryField, FormEntryDirective, FormsModule, WorkFormComponent],
  template: `
    <work-form
      [pageletInit]="pageletInit"
      [propertyPath]="undefined"
      [fields]="['lot', 'serials', 'size', 'photo', 'place']"
      [defaults]="{ serials: ['S0'] }"
      onChange="Test.service:change"
    >
      <ng-template let-form>
        <input form-entry="lot" maxlength="8" />
        <input form-entry="photo" name="photo" [(ngModel)]="form.holder.photo" />
        <entry-field [entry]="{ field: 'place', label: 'Place' }" [values]="form.holder" />
      </ng-template>
    </work-form>
  `,
})
class Host {
  pageletInit?: BehaviorSubject<PageletInit>;
  readonly form = viewChild.required(WorkFormComponent);
}

/**
 * The paths in the tests, such as "Test.service:read", end in the names of these mocks.
 */
const service = { read: vi.fn(), answer: vi.fn(), change: vi.fn() };
const click = () => new Event('click');
let bench: DialogBench;
let form: WorkFormComponent;

/** Gives what hands the form its next body. */
function open(body?: object): (body: object) => void {
  // Without a body no subject is made, so the form gets no pageletInit at all and the returned
  // function does nothing. The subject has to be set before detectChanges, because the first
  // drawing hands it to the form and only then can form() be read.
  const fixture = TestBed.createComponent(Host);
  const message = new FlowMessage();
  const pageletInit = (fixture.componentInstance.pageletInit =
    body && new BehaviorSubject<PageletInit>({ body, message }));
  fixture.detectChanges();
  form = fixture.componentInstance.form();
  return body => pageletInit?.next({ body, message });
}

beforeEach(() => {
  // The failure case further down installs a lasting rejection on read, which would otherwise
  // reach the tests after it.
  service.read.mockReset();
  bench = new DialogBench(service);
});

it('a form without a body has its fields, and takes what is meant for the empty path', async () => {
  open();
  await form.handlePublisherEvent({
    type: PublisherEventType.FIELD_SET,
    data: { field: 'lot', value: 'L1' },
  });
  expect(form.holder.collectValue()).toEqual({ lot: 'L1', serials: ['S0'] });
});

it("a service answers the operator's changes but not its own, also after it has failed", async () => {
  open({ lot: 'L0' });
  // The extended values are merged into each change that the service is told of, which is where
  // line: 7 in the expected calls comes from.
  await form.handlePublisherEvent({
    type: PublisherEventType.CONFIGURE,
    data: { type: ConfigureType.WatchOptions, value: { extended: { line: 7 } } },
  });
  let serials = '';
  form.getOrInitArray('serials').subscribe(rows => (serials = rows.join()));
  // The first call fails and the second edits the form: it sets size and pushes a row straight
  // into the raw array, past the list view. Returning the field name is how the service says which
  // list has changed.
  service.change.mockRejectedValueOnce(new Error('No such lot')).mockImplementation((_, { holder }) => {
    holder.size = 2;
    holder.$value.serials.push(`S of ${holder.lot}`);
    return ['serials'];
  });
  vi.useFakeTimers();
  // The wait after each value lets its notice go out before the next change; two changes in one
  // burst would be told as one.
  for (const lot of ['L1', 'L2']) {
    form.holder['lot'] = lot;
    await vi.advanceTimersByTimeAsync(200);
  }
  // Two calls for two changes by the operator: setting size inside the service has caused no
  // third. The second oldValue is L1, so the failed call has not undone the first change.
  expect(service.change.mock.calls.map(([, { change }]) => change)).toEqual([
    { field: 'lot', oldValue: 'L0', line: 7 },
    { field: 'lot', oldValue: 'L1', line: 7 },
  ]);
  expect([bench.errors, serials]).toEqual([['No such lot'], 'S0,S of L2']);
});

describe('a list', () => {
  // The rows start with the default S0, and adding S1 gives "S0,S1". Setting the field replaces
  // the rows, and null leaves an empty list. The second empty body shows "S0" again and not
  // "S0,S1", which proves that the added row went into a copy of the default.
  it('follows what comes from outside and new bodies, and no body changes the default of the next', async () => {
    const next = open({});
    const shown: string[] = [];
    form.getOrInitArray('serials').subscribe(rows => shown.push(rows.join()));
    // A second request for the same field gets the first observable, even through another getter.
    expect(form.getArrayLike('serials')).toBe(form.getOrInitArray('serials'));
    // Refreshes are put off, so a pause after each step gives every state its own entry in shown.
    await pause();
    for (const [type, value] of [
      [PublisherEventType.FIELD_ADD, ['S1']],
      [PublisherEventType.FIELD_SET, ['S7', 'S8']],
      [PublisherEventType.FIELD_SET, null],
    ] as const) {
      await form.handlePublisherEvent({ type, data: { field: 'serials', value } });
      await pause();
    }
    next({});
    await pause();
    expect(shown).toEqual(['S0', 'S0,S1', 'S7,S8', '', 'S0']);
  });

  // An answer of null or false means that nothing is edited. In the other two cases the edit
  // itself must run unwatched.
  it.each([
    ['createListItemFromService', { code: 'S1' }, ['insert unwatched']],
    ['createListItemFromService', null, []],
    ['removeListItemFromService', true, ['remove unwatched']],
    ['removeListItemFromService', false, []],
  ] as const)('%s, answered with %j', async (operation, answer, edits) => {
    open({});
    const done: string[] = [];
    // The state is read when the edit runs, not when the list is built, so the note tells whether
    // disableWatch was in force at that moment.
    const note = (edit: string) => () =>
      done.push(`${edit} ${form.holder.canWatch ? 'watched' : 'unwatched'}`);
    const list = { insertItem: note('insert'), removeListItem: note('remove') };
    service.answer.mockResolvedValue(answer);
    await form[operation]('Test.service:answer', list, { disableWatch: true }, click());
    expect(done).toEqual(edits);
    // The service is given the caller's own list and not the wrapper that switches the watching
    // off; toEqual compares its two functions by identity.
    expect(service.answer.mock.lastCall![1]).toEqual({ owner: form, list });
    expect(form.holder.canWatch).toBe(true);
  });
});

describe('a value that a service delivers later', () => {
  // Both names are looked up on the input element of lot. maxLength gives 8, while none is no
  // property of an element and drops out, so the service gets { input: { maxLength: 8 } }.
  const ask = () =>
    form.invokeInputService('lot', 'lot', 'Test.service:read', 'id', {
      disableWatch: true,
      input: ['maxLength', 'none'],
    });
  async function reply(response: ResponseMessage): Promise<void> {
    TestBed.inject(AppMessageReceiver).onPlainMessage('', response, 'id');
    await pause(5);
  }

  // The entry is named by its place here, "entry_0", and by its field in ask(). The service must
  // still be told L1, although the field is null by the time it is called.
  it('is taken back on the screen, in the field and at its service', async () => {
    open({});
    await ask();
    await reply(ResponseMessage.onSuccess('', 'L1'));
    await form.resetInputService('lot', 'entry_0', 'Test.service:read', 'id');
    expect([form.holder['lot'], document.querySelector('input')!.value]).toEqual([null, '']);
    expect(service.read.mock.lastCall![1]).toMatchObject({ options: { resetFlag: true }, value: 'L1' });
  });

  // The owner is taken out before the comparison, since it is the whole form. L1 ends the waiting
  // and switches the watching on again, so L2 finds no listener and changes neither the field nor
  // the screen.
  it('comes with the first reply only, and the form is unwatched until then', async () => {
    open({ lot: 'L0' });
    await ask();
    const { owner: _, ...asked } = service.read.mock.lastCall![1];
    expect(asked).toEqual({
      correlationId: 'id',
      options: { input: { maxLength: 8 } },
      inputParams: {},
      value: 'L0',
    });
    expect(form.holder.canWatch).toBe(false);
    for (const lot of ['L1', 'L2']) await reply(ResponseMessage.onSuccess('', lot));
    expect([form.holder['lot'], document.querySelector('input')!.value, form.holder.canWatch]).toEqual([
      'L1',
      'L1',
      true,
    ]);
  });

  // The field keeps the record itself and only the input shows text. Drawing once more before the
  // check makes sure that a later pass does not replace the JSON with "[object Object]".
  it.each(['photo', 'place'])('shows as JSON where it is a record, in the entry "%s"', async field => {
    open({});
    await form.invokeInputService(field, field, 'Test.service:read', 'id');
    await reply(ResponseMessage.onSuccess('', { id: 7 }));
    draw();
    await pause();
    const input = document.querySelector<HTMLInputElement>(`[name=${field}]`)!;
    expect([input.value, form.holder[field]]).toEqual(['{"id":7}', { id: 7 }]);
  });

  // Each case ends the waiting in another way: by a reply without a value, by an explicit stop,
  // and by a call that rejects. Only the last one shows an error.
  it.each<[string, () => Promise<unknown>, string[]]>([
    ['a refusal', () => ask().then(() => reply(ResponseMessage.onMsg('No code'))), []],
    ['a stop', () => ask().then(() => form.stopInputService('id')), []],
    ['a failure', () => (service.read.mockRejectedValue(new Error('No scanner')), ask()), ['No scanner']],
  ])('is no longer awaited after %s, and the form is watched again', async (_, happen, errors) => {
    open({ lot: 'L0' });
    await happen();
    // This reply bears the same correlation id, so it would overwrite L0 if the listener were
    // still there.
    await reply(ResponseMessage.onSuccess('', 'late'));
    expect([form.holder['lot'], form.holder.canWatch, bench.errors]).toEqual(['L0', true, errors]);
  });
});

// Only the first text is valid JSON. The second breaks off and the third stands for a closed
// editor, and both leave a height of 120. The control is compared after parsing, so its layout
// does not matter.
it.each([
  ['{"height": 90}', { height: 90 }],
  ['{"height": ', { height: 120 }],
  [null, { height: 120 }],
])('code that is edited to %s leaves %j, in the field and on the screen', async (text, size) => {
  open({ size: { height: 120 } });
  const control = { text: '' };
  control.text = form.linkCodeControl(control, 'size', 'object')!;
  vi.spyOn(TestBed.inject(PageletDialogs), 'showCodeEditor').mockResolvedValue(text);
  await form.editCode(click(), 'size', 'object', 'json');
  expect([form.holder['size'], JSON.parse(control.text)]).toEqual([size, size]);
});

// One case is a list and the other a record. A null answer from the dialog must leave the value as
// it was before the second answer replaces it.
it.each([
  ['serials', ['S0'], ['S1', 'S2']],
  ['size', { height: 120 }, { height: 90 }],
])('the field %s is edited as JSON, from %j to %j', async (field, before, content) => {
  open({ size: { height: 120 } });
  let serials: unknown;
  // The rows are copied when they are emitted; a kept reference to the view could show later edits
  // without any new emission.
  form.getOrInitArray('serials').subscribe(rows => (serials = [...rows]));
  form.holder.initFields(['size.height']);
  const dialog = vi.spyOn(TestBed.inject(PageletDialogs), 'openPageletDialog');
  const edit = async (answer: object | null) => {
    dialog.mockResolvedValue(answer);
    await form.editJsonContent(click(), field);
    await pause();
    return form.holder.collectValue();
  };
  expect(await edit(null)).toMatchObject({ [field]: before });
  // The eighth argument of the dialog call carries the data to edit, wrapped as content.
  expect(dialog.mock.lastCall![7]).toEqual({ content: before });
  expect(await edit({ content })).toMatchObject({ [field]: content });
  expect(serials).toEqual(form.holder['serials']);
});

// The nested form's subject replays its last body, so height is first 120 and becomes 90 only if
// the nested form is fed again after the edit. The key stranger is not among the fields of the
// form and must not get into the holder.
it('the values of a whole form are replaced by their edited JSON, those of a nested form too', async () => {
  open({ lot: 'L1', size: { height: 120 } });
  let height: unknown;
  form.createFormContext('size').pageletInit.subscribe(({ body }) => (height = body['$value'].height));
  const content = { lot: 'L2', size: { height: 90 }, stranger: 1 };
  vi.spyOn(TestBed.inject(PageletDialogs), 'openPageletDialog').mockResolvedValue({ content });
  await form.editJsonContent(click());
  expect([form.holder['lot'], form.holder['stranger'], height]).toEqual(['L2', undefined, 90]);
});
