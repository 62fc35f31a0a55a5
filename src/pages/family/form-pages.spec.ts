/*
 * Drives form pages the way an operator does, with scans, taps, strokes and single keys, and
 * checks where the cursor goes, what the toast says and what is handed on. PageScreen opens a page
 * with a body and collects its results, so a comparison with the whole list also shows that
 * nothing was handed on too early or twice. The first two groups cover pages that ask for one
 * thing, a code or a choice from a list; the last follows a form with place, quantity and unit
 * through its order of entry, its reset and its read-only state.
 */
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FlowService } from '@core/flow/flow-service';
import { PageScreen } from '@testing/page-screen';
import { DirectPutawayRecommendPage } from '../putaway/direct-putaway-recommend-page';
import { LPNPage } from '../putaway/lpn-page';
import { ReceiptIdPage } from '../receiving/receipt-id-page';
import { ReceivingPreferencePage } from '../receiving/receiving-preference-page';

const preferences = {
  receivingPrefOptions: [
    { name: 'Standard', value: 1 },
    { name: 'Over receipt', value: 2 },
  ],
};

/**
 * Gives a new record on each call, so no test sees what another has changed. The changes are
 * spread last and win over the defaults: 3 cases (CS) of 12 eaches, planned for A-01.
 */
const aContainer = (changes: object = {}) => ({
  LPN: 'LPN0001',
  companyCode: 'ACME',
  itemName: 'Green tea',
  lot: 'L1',
  locationCode: 'A-01',
  quantity: 3,
  uomName: 'CS',
  uomList: [
    { name: 'Each', value: 'EA', qty: 1 },
    { name: 'Case', value: 'CS', qty: 12 },
  ],
  ...changes,
});

describe('a page that asks for one code', () => {
  // The same scan ends up under another key, code or LPN, depending on the page.
  it.each([
    ['Receipt Id', ReceiptIdPage, { code: 'R-1' }],
    ['Pallet Id', LPNPage, { LPN: 'R-1' }],
  ])('hands over the %s without the blanks of its label', async (caption, page, result) => {
    const screen = await PageScreen.open(page);
    expect(screen.cursor).toBe(caption);
    await screen.scan(' R-1 ');
    expect(screen.results).toEqual([result]);
  });

  it('hands over what a keyboard still composes', async () => {
    const screen = await PageScreen.open(ReceiptIdPage);
    // No compositionend follows, so the text is still being composed when Submit is tapped.
    // Angular's default value accessor can hold such text back from the form, and the code would
    // then count as missing.
    document.activeElement!.dispatchEvent(new CompositionEvent('compositionstart', { bubbles: true }));
    screen.type('R7');
    await screen.tap('Submit');
    expect(screen.results).toEqual([{ code: 'R7' }]);
  });

  // The result is an empty record, handed on without any entry.
  it('passes straight on where its step is to be skipped', async () => {
    expect((await PageScreen.open(ReceiptIdPage, { skipOn: true })).results).toEqual([{}]);
  });

  it('tells a host what its form holds, or what is wrong with it', async () => {
    const screen = await PageScreen.open(ReceiptIdPage);
    const page = screen.instance as ReceiptIdPage;
    // Asks both ways a host has: the values, which are null while a form is invalid, and the list
    // of complaints, which is empty once the form is in order.
    const ask = async () => [page.collectFormValue(), await page.validateBeforeSubmit({})];
    expect(await ask()).toEqual([null, [{ field: 'code', msg: 'Required' }]]);
    screen.type('R1');
    expect(await ask()).toEqual([{ code: 'R1' }, []]);

    // A host can also submit through the pagelet itself, without the button of the page.
    await page.getChildPagelets()[0].invokeOnPageletComponent('submit');
    await screen.wait();
    expect(screen.results).toEqual([{ code: 'R1' }]);
  });

  it('asks for a missing code and takes the next scan at once', async () => {
    const screen = await PageScreen.open(ReceiptIdPage);
    await screen.press('Enter');
    expect(screen.toast).toBe('Required');
    expect(screen.wrongFields).toEqual(['Receipt Id']);
    // The message is not confirmed first: the scan has to reach the field and clear the toast by
    // itself.
    await screen.scan('R1');
    expect(screen.results).toEqual([{ code: 'R1' }]);
    expect(screen.toast).toBe('');
  });

  it('brings the cursor back when the operator has read what is missing', async () => {
    const screen = await PageScreen.open(ReceiptIdPage);
    await screen.tap('Submit');
    // The tap on Submit took the cursor out of the field, so closing the message has to put it
    // back.
    await screen.tap('OK');
    expect(screen.cursor).toBe('Receipt Id');
    expect(screen.results).toEqual([]);
  });

  it('complains of nothing when it asks for the next code', async () => {
    const screen = await PageScreen.open(ReceiptIdPage);
    await screen.scan('R1');
    // Shown again, the page has an empty required field, which must not be marked as wrong before
    // the operator has done anything.
    await screen.showAgain({});
    expect(screen.values('Receipt Id')).toEqual(['']);
    expect(screen.wrongFields).toEqual([]);
  });

  it('replaces a refused code by the next scan', async () => {
    const screen = await PageScreen.open(ReceiptIdPage);
    await screen.scan('R1');
    // Without the replacement the field would hold both codes in a row, R1R2.
    await screen.scan('R2');
    expect(screen.results).toEqual([{ code: 'R1' }, { code: 'R2' }]);
  });
});

describe('the receiving preference', () => {
  it('is chosen with one tap', async () => {
    const screen = await PageScreen.open(ReceivingPreferencePage, preferences);
    // One tap is enough because the list already stands open when the page appears.
    await screen.tap('Over receipt');
    expect(screen.results).toEqual([{ receivingPrefId: 2 }]);
  });

  it('is not chosen by a scan that came too early', async () => {
    const screen = await PageScreen.open(ReceivingPreferencePage, preferences);
    // In an open mat-select, typed letters and Enter can pick an option, so a scan meant for the
    // next page could choose a preference unseen.
    await screen.scan('R1');
    expect(screen.results).toEqual([]);
  });

  it('is offered again when he submits without one, and no scan takes it for him', async () => {
    const screen = await PageScreen.open(ReceivingPreferencePage, preferences);
    // The options are in the document only while the list is open, so the count tells its state: 0
    // is closed, 2 is open with both preferences. They are drawn in an overlay outside the page,
    // hence the search through the whole document.
    const offered = () => document.querySelectorAll('mat-option').length;
    await screen.press('Escape');
    expect([screen.cursor, offered()]).toEqual(['Receiving preference', 0]);
    await screen.tap('Submit');
    expect([screen.toast, offered()]).toEqual(['Required', 2]);
    // Neither the scan nor the OK after it may choose or close anything: the list still offers
    // both options and there is no result.
    await screen.scan('R1');
    await screen.tap('OK');
    expect([screen.toast, offered(), screen.results]).toEqual(['', 2, []]);
    await screen.tap('Over receipt');
    expect(screen.results).toEqual([{ receivingPrefId: 2 }]);
  });

  it('stays closed when he has closed it and the message goes', async () => {
    const screen = await PageScreen.open(ReceivingPreferencePage, preferences);
    await screen.press('Escape');
    await screen.tap('Submit');
    await screen.press('Escape');
    // Waits until the message has gone by itself. Its going must not open the list again, since
    // the operator has closed it.
    await screen.wait(10_000);
    expect([screen.toast, screen.cursor, document.querySelectorAll('mat-option').length]).toEqual([
      '',
      'Receiving preference',
      0,
    ]);
  });

  it('is asked for, without an error line, when none was chosen', async () => {
    const screen = await PageScreen.open(ReceivingPreferencePage, { receivingPrefOptions: [] });
    await screen.tap('Submit');
    expect(screen.toast).toBe('Required');
    expect(screen.wrongFields).toEqual([]);
  });
});

describe('direct putaway', () => {
  it('confirms the recommended place with Enter alone', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer());
    await screen.press('Enter');
    // The result is the record that came in, less the list of units, which serves the choice
    // alone.
    const { uomList: _, ...shown } = aContainer();
    expect(screen.results).toEqual([shown]);
  });

  it('shows its goods also where a template has put it', async () => {
    await PageScreen.open(ReceiptIdPage);
    // Creates the page next to the opened screen, with its body as an input instead of from a flow
    // step.
    const page = TestBed.createComponent(DirectPutawayRecommendPage, {
      bindings: [inputBinding('body', () => aContainer())],
    });
    // Init hooks and bindings run with change detection; before it the field has no value to read.
    page.detectChanges();
    expect(page.nativeElement.querySelector('[name=LPN]').value).toBe('LPN0001');
  });

  it('asks for nothing where goods have only come in, and has one button', async () => {
    // With a list of recommended places the form only informs: the places stand in one text, and
    // no entry is asked for.
    const body = aContainer({ locationCode: 'A-01, B-7', recommendedLocationList: ['A-01', 'B-7'] });
    const screen = await PageScreen.open(DirectPutawayRecommendPage, body);
    const shown = ['LPN', 'Item name', 'Quantity', 'Unit', 'Recommended location'];
    expect(shown.flatMap(caption => screen.values(caption))).toEqual([
      'LPN0001',
      'Green tea',
      '3',
      'Case',
      'A-01, B-7',
    ]);
    expect(document.querySelectorAll('.form-actions button')).toHaveLength(1);
    // The button already has the focus, so the operator can confirm without searching for it.
    expect(document.activeElement!.textContent).toContain('OK');
    (document.activeElement as HTMLElement).click();
    await screen.wait();
    expect(screen.results).toHaveLength(1);
  });

  // The place is empty here, so the cursor starts there. After the unit it returns to the place
  // and does not submit; that takes one more Enter, or a scan of the place. The result carries 5
  // as a number and the unit by its code, EA, not by its name.
  it('leads from the place over quantity and unit to the place again', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer({ locationCode: '' }));
    const way = [screen.cursor];
    await screen.scan('B-7');
    way.push(screen.cursor);
    await screen.scan('5');
    way.push(screen.cursor);
    await screen.tap('Each');
    way.push(screen.cursor);
    expect(way).toEqual(['Location', 'Quantity', 'Unit', 'Location']);
    await screen.press('Enter');
    expect(screen.results).toMatchObject([{ locationCode: 'B-7', quantity: 5, uomName: 'EA' }]);
  });

  it('keeps the unit that stands there, with Enter alone, and changes it in the open list only', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer({ locationCode: '' }));
    await screen.scan('B-7');
    await screen.press('Enter');
    await screen.press('Escape');
    // A closed mat-select changes its value on an arrow key by default, which would turn Case into
    // Each without the operator noticing.
    await screen.press('ArrowUp');
    expect([screen.cursor, screen.values('Unit')]).toEqual(['Unit', ['Case']]);
    await screen.press('Enter');
    expect(screen.cursor).toBe('Location');
    await screen.press('Enter');
    expect(screen.results).toMatchObject([{ locationCode: 'B-7', quantity: 3, uomName: 'CS' }]);
  });

  it('takes a place that is scanned at the closed list of units, which keeps its unit', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer({ locationCode: '' }));
    await screen.scan('B-7');
    await screen.press('Enter');
    await screen.press('Escape');
    expect(screen.cursor).toBe('Unit');
    // The place begins with E on purpose: a closed mat-select searches its options by typed
    // letters, and E would find Each.
    await screen.scan('E-9');
    // That search answers with a delay, so the unit is read after a pause.
    await screen.wait(300);
    expect(screen.results).toMatchObject([{ locationCode: 'E-9', uomName: 'CS' }]);
    expect(screen.values('Unit')).toEqual(['Case']);
  });

  it.each(['', 'A-01'])(
    'does not take the pallet, read twice, for its place (planned: "%s")',
    async locationCode => {
      const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer({ locationCode }));
      // The same code as the LPN of the body. It must neither go into the field nor replace a
      // planned place.
      await screen.scan('LPN0001');
      expect([screen.cursor, screen.values('Location').at(-1), screen.results]).toEqual([
        'Location',
        locationCode,
        [],
      ]);
      await screen.scan('B-7');
      expect(screen.values('Location').at(-1)).toBe('B-7');
    },
  );

  it('keeps the planned place in sight when another is scanned', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer());
    await screen.scan('B-7');
    expect(screen.values('Location')).toEqual(['A-01', 'B-7']);
    expect(screen.results).toMatchObject([{ locationCode: 'B-7' }]);
  });

  // Each row also leaves out what comes later in the form, so the rows prove the order of asking:
  // with all three missing it is the place, then the quantity, then the unit.
  it.each([
    ['Location', { locationCode: '', quantity: null, uomName: '' }],
    ['Quantity', { quantity: null, uomName: '' }],
    ['Unit', { uomName: '' }],
  ])('asks for the missing %s first', async (caption, missing) => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer(missing));
    await screen.tap('Submit');
    expect([screen.toast, screen.cursor]).toEqual(['Required', caption]);
    expect(screen.results).toEqual([]);
  });

  it('empties after "Yes" what the operator can fill in, and nothing after "No"', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer());
    const fields = () => ['LPN', 'Location', 'Quantity', 'Unit'].flatMap(caption => screen.values(caption));
    await screen.tap('Reset');
    await screen.tap('No');
    // Location gives two values, the planned place and the entry below it. The reset empties the
    // entry and leaves the planned one, as it does the LPN.
    expect(fields()).toEqual(['LPN0001', 'A-01', 'A-01', '3', 'Case']);
    await screen.tap('Reset');
    await screen.tap('Yes');
    expect(fields()).toEqual(['LPN0001', 'A-01', '', '', '']);
    expect(screen.results).toEqual([]);
  });

  it('asks after a reset for the place, the quantity and the unit, also where a place is planned', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer());
    await screen.tap('Reset');
    await screen.tap('Yes');
    await screen.tap('Submit');
    const asked = [screen.cursor];
    await screen.scan('B-7');
    asked.push(screen.cursor);
    // Typed without Enter, so it is the tap on Submit that has to find the unit missing.
    screen.type('5');
    await screen.tap('Submit');
    asked.push(screen.cursor);
    expect(asked).toEqual(['Location', 'Quantity', 'Unit']);
    await screen.tap('Each');
    await screen.press('Enter');
    expect(screen.results).toMatchObject([{ locationCode: 'B-7', quantity: 5, uomName: 'EA' }]);
  });

  it('hides the keyboard of a hand-held, which would cover the next entry', async () => {
    vi.stubGlobal('cordova', { exec: () => undefined });
    // Registered before the page opens, so the global is taken back even if the test fails.
    onTestFinished(() => void vi.unstubAllGlobals());
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer({ locationCode: '' }));
    const calls: string[] = [];
    vi.spyOn(TestBed.inject(FlowService), 'doInvocation').mockImplementation(async nodePath => {
      // Notes the cursor at the moment of the call: it must already stand in the next field.
      calls.push(`${nodePath} at ${screen.cursor}`);
    });
    await screen.scan('B-7');
    expect(calls).toEqual(['Runtime.pub.crossplatform.keyboard.service:hideKeyboard at Quantity']);
  });

  it('does not run through the form while Enter is held down', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer());
    // A key held down repeats its keydown. Were the repeats taken, one long press would confirm
    // the recommended place.
    await screen.press('Enter', { repeat: true });
    expect(screen.results).toEqual([]);
  });

  it('makes room for the fields with a stroke up, and takes it back with one down', async () => {
    // The form moves up by a measured height, so every element is given a height of 54 here.
    vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(54);
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer());
    const form = document.querySelector('form')!;
    await screen.swipe(-80);
    expect(form.style.marginTop).toBe('-54px');
    // The same distance drawn out over 2000 is no stroke, and the margin stays at -54px.
    await screen.swipe(80, 2000);
    expect(form.style.marginTop).toBe('-54px');
    await screen.swipe(80);
    expect(form.style.marginTop).toBe('0px');
  });

  it('takes no key and no tap while the page only shows', async () => {
    const screen = await PageScreen.open(DirectPutawayRecommendPage, aContainer({ readonly: true }));
    // No field takes the cursor, and Submit hands on nothing, although the record is complete.
    expect(screen.cursor).toBe('');
    await screen.tap('Submit');
    expect(screen.results).toEqual([]);
  });
});
