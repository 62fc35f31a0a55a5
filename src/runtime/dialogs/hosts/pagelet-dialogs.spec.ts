/*
 * Opens the hosted dialogs through the services that the application uses, presses their buttons,
 * and checks what the opener gets back. The store component comes first in each test, because its
 * named templates are what the dialogs show. The forms in them report into one shared array, the
 * outer form before the nested one, and the tests type by writing to the holders of these forms.
 * Most of the waiting is done by polling, as dialogs and forms appear some time after the call
 * that asks for them.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, NgZone, type TemplateRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, of } from 'rxjs';
import type { DeferredClose } from '@core/dialogs/dialog-data';
import { Dialogs } from '@core/dialogs/dialogs';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { pause } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { ConfigureType, PublisherEventType } from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { NamedTemplateDirective } from '@core/registry/named-template-directive';
import { NamedTemplates } from '@core/registry/named-templates';
import { FormService } from '@core/services/form-service';
import { WorkFormComponent } from '@pagelets/work-form/work-form';
import { DialogBench } from '@testing/dialog-bench';
import { FilterPopover } from '../filter-popover';

/** A form of a pallet, with a nested one of its size. */
@Component({
  imports: [NamedTemplateDirective, NgTemplateOutlet, WorkFormComponent],
  template: `
    <ng-template
      namedTemplate
      name="Pallet"
      let-init="pageletInit"
      let-publisher="pageletPublisher"
      let-configuration="pageletConfigurePublisher"
      let-path="propertyPath"
      let-report="onPageLetEvent"
    >
      <work-form
        [pageletInit]="init"
        [pageletPublisher]="publisher"
        [pageletConfigurePublisher]="configuration"
        [propertyPath]="path"
        [fields]="['lot', 'serials']"
        (onHandle)="report($event); $event.type === 'PAGELET_INITIALIZED' && forms.push($event.data)"
      >
        <ng-template let-form>
          <ng-container *ngTemplateOutlet="size; context: form.createFormContext('size')" />
        </ng-template>
      </work-form>
    </ng-template>
    <ng-template #size let-init="pageletInit" let-path="propertyPath" let-report="onPageLetEvent">
      <work-form
        beforeSubmit="Test.service:check"
        [pageletInit]="init"
        [propertyPath]="path"
        [fields]="['height']"
        (onHandle)="report($event)"
      />
    </ng-template>
    <ng-template namedTemplate name="Sheet" let-sheet>
      <button id="answer" (click)="sheet.onSubmit($event, sheet.lot)">OK</button>
    </ng-template>
    <ng-template namedTemplate name="Note" let-host let-init="pageletInit">
      <p id="note">
        {{ init }} {{ host.body?.lot }} {{ host.data?.lot }} {{ host.content }} {{ host.sheet }}
      </p>
    </ng-template>
  `,
})
class Store {
  readonly forms: WorkFormComponent[] = [];
}

/**
 * Paths such as Test.service:save name these methods after the colon.
 */
const service = {
  check: vi.fn(),
  save: async () => ({ version: 2 }),
  refuse: () => Promise.reject(new Error('Locked')),
};
let bench: DialogBench;
let forms: WorkFormComponent[];

/**
 * The id belongs to no field of the forms: a dialog's answer lacks it, while an edited row keeps
 * it. A new record for each call keeps the tests apart.
 */
const pallet = () => ({ lot: 'L1', size: { height: 120 }, id: 7 });
const open = <R>(more?: object) =>
  TestBed.inject(FlowService).showPageletDialog<R>(new FlowMessage(), {
    nodePath: 'Pallet',
    data: pallet(),
    ...more,
  });
/**
 * Each poll runs change detection first, or the forms might not be drawn. It waits for both forms
 * but returns the outer one, so forms[1] can be used afterwards as well.
 */
const shownForm = () => vi.waitUntil(() => (TestBed.tick(), forms.length > 1 && forms[0]), { timeout: 4000 });

beforeEach(() => {
  // The reset also drops one-time answers that a test has left unused. An empty answer then stands
  // for a form without objections.
  service.check.mockReset().mockResolvedValue({});
  bench = new DialogBench(service);
  const store = TestBed.createComponent(Store);
  store.detectChanges();
  // This is the array itself, so forms that report later show up in it.
  forms = store.componentInstance.forms;
});

// The loading overlay outlasts its call by a moment.
afterEach(() => pause(10));

it('ends with the values of all its forms, once none of them objects', async () => {
  // The first OK meets the objection and leaves the dialog open; the second gets null, which has
  // to count as no objection.
  service.check
    .mockResolvedValueOnce({ validationResults: [{ msg: 'Too high' }] })
    .mockResolvedValueOnce({ validationResults: null });
  const answer = open();
  await bench.press('OK');
  await vi.waitFor(() => expect(bench.errors).toEqual(['Too high']));
  forms[1].holder['height'] = 90;
  await bench.press('OK');
  expect(await answer).toEqual({ lot: 'L1', size: { height: 90 } });
});

it.each([
  ['OK', [{ field: 'lot', oldValue: 'L1' }]],
  ['Cancel', []],
])('holds the changes back, and after %s the opener hears of %j', async (button, changes) => {
  const heard: unknown[] = [];
  // The opener listens under the id that its configuration event carries, and the same id goes
  // into the dialog as formerCorrelationId, under which held notices are posted.
  TestBed.inject(AppMessageReceiver).addCorrelationListener(
    'opener',
    ({ response }) => heard.push(response.data),
    {},
  );
  const data = { type: ConfigureType.WatchOptions, value: { extended: {} } };
  const pageletConfigurePublisher = new BehaviorSubject({
    type: PublisherEventType.CONFIGURE,
    data,
    correlationId: 'opener',
  });
  const answer = open({ pageletConfigurePublisher, formerCorrelationId: 'opener' });
  (await shownForm()).holder['lot'] = 'L2';
  // Time enough for the change to be noticed: the list is empty because the notice is held, not
  // because it is still on its way.
  await pause(100);
  expect(heard).toEqual([]);
  await bench.press(button);
  await answer;
  // A notice that came late after Cancel would still be caught here.
  await pause(20);
  expect(heard).toEqual(changes);
});

describe('whose opener handles the result', () => {
  it('stays open until the handler succeeds', async () => {
    const save = vi.fn().mockRejectedValueOnce(new Error('No route'));
    // With deferClose the opener gets a function while the dialog is still open. Calling it with a
    // handler gives a promise that settles when the dialog has closed.
    const closed = (await open<DeferredClose>({ deferClose: true }))(save);
    await bench.press('OK');
    await vi.waitFor(() => expect(bench.errors).toEqual(['No route']));
    // The values are the same as before, yet they go out again, because the failure has cleared
    // the result in hand.
    await bench.press('OK');
    await closed;
    expect(save).toHaveBeenCalledTimes(2);
    expect(bench.isDialogOpen).toBe(false);
  });

  it('has it handled once, however often OK is pressed meanwhile', async () => {
    let finish!: () => void;
    // Each call replaces finish, so it later settles the newest call.
    const save = vi.fn(() => new Promise<void>(done => (finish = done)));
    const closed = (await open<DeferredClose>({ deferClose: true }))(save);
    for (const _ of [1, 2]) {
      await bench.press('OK');
      // The pause lets the delayed prompt of one tap run before the next tap.
      await pause(100);
    }
    expect(save).toHaveBeenCalledTimes(1);
    // Another height makes a result that differs from the one in hand, so it is handed over
    // although the first save is still pending. The dialog then waits for this newer call alone.
    forms[1].holder['height'] = 90;
    await bench.press('OK');
    await vi.waitFor(() => expect(save.mock.lastCall).toMatchObject([{ size: { height: 90 } }]));
    finish();
    await closed;
  });

  // A form's Cancel yields null, for which the handler is not called. A quick find's Cancel yields
  // an event with an empty list, so its handler is called once.
  it.each([
    ['showPageletDialog', []],
    ['showQuickFindDialog', [[{ type: 'NAVIGATION_NEXT', data: [] }]]],
  ] as const)('%s takes a Cancel that comes before the handler', async (method, calls) => {
    const body = { nodePath: 'Pallet', deferClose: true };
    const handleEvent = await TestBed.inject(FlowService)[method]<DeferredClose>(new FlowMessage(), body);
    await bench.press('Cancel');
    // The answer is kept until a handler takes it, and the dialog stays open for so long.
    expect(bench.isDialogOpen).toBe(true);
    const save = vi.fn();
    await handleEvent(save);
    expect(save.mock.calls).toEqual(calls);
  });
});

describe('a row that is edited in a form', () => {
  // The saved row shows three sources at once: the id that no form holds stays, the entered values
  // replace the old ones, and version 2 comes from the answer of the service. The serials shrink
  // from two to one, so the array must not be merged entry by entry.
  const before = { ...pallet(), serials: ['S1', 'S2'] };
  const saved = { ...before, lot: 'L2', serials: ['S2'], size: { height: 90 }, version: 2 };

  it.each([
    ['takes what was entered and saved', {}, 'OK', saved, []],
    ['stays as it was after Cancel', {}, 'Cancel', before, []],
    ['stays as it was when it is read-only', { readonly: true }, 'OK', before, []],
    [
      'stays as it was when it is not saved',
      { submitServicePath: 'Test.service:refuse' },
      'OK',
      before,
      ['Locked'],
    ],
  ])('%s', async (_, settings, button, after, errors) => {
    // The clone is deep, since the nested size and the serials would otherwise change in the
    // record that the next cases compare with.
    const row = structuredClone(before);
    // The settings come last, so that a case can replace the path of the service.
    const body = { formNodePath: 'Pallet', submitServicePath: 'Test.service:save', row, ...settings };
    const shown = TestBed.inject(FormService).showForm(new FlowMessage(), body);
    const form = await shownForm();
    form.holder['lot'] = 'L2';
    form.fieldGetOrInitArray('serials').splice(0, 1);
    forms[1].holder['height'] = 90;
    await bench.press(button);
    await shown;
    expect(row).toEqual(after);
    expect(bench.errors).toEqual(errors);
  });
});

it('a sheet shows the template of its opener, and ends with its value', async () => {
  const contentTemplate = TestBed.inject(NamedTemplates).getTemplate('Sheet');
  // The template reads lot from the sheet and hands it back on its click, so the value makes the
  // whole way in and out.
  const answer = TestBed.inject(Dialogs).openTemplateBottomSheet({ contentTemplate, lot: 'L1' });
  (await vi.waitUntil(() => document.getElementById('answer'), { timeout: 4000 })).click();
  expect(await answer).toBe('L1');
});

// The note prints five places, and those its opener has not filled stay blank. For the confirm
// frame pageletInit gives "cold" and the body's lot gives "L1", hence "cold L1".
it.each<[string, string, (dialogs: Dialogs, note: TemplateRef<unknown>) => Promise<unknown>]>([
  [
    'a confirm frame',
    'cold L1',
    (dialogs, note) =>
      dialogs.showBasicConfirmModal(note, 'Lot', { body: { pageletInit: 'cold', lot: 'L1' } }),
  ],
  [
    'a sheet',
    'Bolts A4',
    (dialogs, contentTemplate) =>
      dialogs.openTemplateBottomSheet({ contentTemplate, content: 'Bolts', sheet: 'A4' }),
  ],
  [
    'the filter of a column',
    'L1',
    (dialogs, popoverTemplate) =>
      dialogs.openPopover(FilterPopover, { popoverTemplate, body: { data: { lot: 'L1' } } }),
  ],
])('%s shows "%s", as its opener has it', async (_, shown, ask) => {
  const note = TestBed.inject(NamedTemplates).getTemplate('Note')!;
  // The answer is not awaited, as nobody presses a button here; letGo ends the dialog below.
  TestBed.inject(NgZone).run(() => void ask(TestBed.inject(Dialogs), note));
  // Blank places and line breaks of the template shrink to single spaces.
  const text = () => document.getElementById('note')?.textContent.split(/\s+/).filter(Boolean).join(' ');
  await vi.waitFor(() => expect(text()).toBe(shown));
  TestBed.inject(Dialogs).letGo();
});

it('the camera is asked for the side that its opener wants, in the size of the photo', async () => {
  // The refusal ends the attempt early, and its message on the bench tells that the camera has
  // been asked.
  const getUserMedia = vi.fn().mockRejectedValue(new Error('No camera'));
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } });
  onTestFinished(() => void vi.unstubAllGlobals());
  const camera = await TestBed.inject(PageletDialogs).loadComponent('Widget.pub.component:CameraComponent');
  const body = { video: { facingMode: 'environment' }, mediaOptions: { width: 640, height: 480 } };
  void TestBed.inject(Dialogs).showBasicConfirmModal(camera, 'Taking photo', { body });
  await vi.waitFor(() => expect(bench.errors).toEqual(['No camera']));
  // 640 / 480 is rounded to four places, and facingMode has to survive beside the added sizes.
  const advanced = [{ width: 640 }, { height: 480 }, { aspectRatio: 1.3333 }];
  expect(getUserMedia).toHaveBeenCalledWith({ video: { facingMode: 'environment', advanced } });
  TestBed.inject(Dialogs).letGo();
});

it('any records are asked for again where the server has not answered', async () => {
  // The first answer has no data, which brings up the row "Search again"; the click on it takes
  // the second answer.
  const answers = [{}, { data: [{ bin: 'B-07' }] }];
  const queryHandler = () => of(answers.shift());
  void TestBed.inject(PageletDialogs).showDynamicList('Bins', {}, { queryHandler });
  const row = (text: string) =>
    vi.waitUntil(
      () => {
        TestBed.tick();
        const rows = document.querySelectorAll<HTMLElement>('dynamic-rows .rows button');
        return [...rows].find(({ textContent }) => textContent!.includes(text));
      },
      { timeout: 4000 },
    );
  (await row('Search again')).click();
  expect(await row('B-07')).toBeTruthy();
});
