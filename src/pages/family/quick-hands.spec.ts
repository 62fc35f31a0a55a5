/*
 * Checks how input is judged by its pace: keys a few milliseconds apart count as a scan, slower
 * ones as a finger. `typeSlowly` sets the pace, and the waits between calls place taps, pauses and
 * repeated readings on the clock. The tests then look at what stands in the entries, at the toast
 * and at the results. They cover scans that cross a tap on a button, codes that land in a
 * quantity, scans broken off on the way, and wishes to move the cursor while keys are still
 * arriving.
 */
import { TestBed } from '@angular/core/testing';
import { MatBottomSheetRef } from '@angular/material/bottom-sheet';
import { map, timer } from 'rxjs';
import { Cursor } from '@core/input/cursor';
import { FormAction } from '@dialogs/sheet';
import { PageScreen } from '@testing/page-screen';
import { DirectPutawayRecommendPage } from '../putaway/direct-putaway-recommend-page';
import { OrlendReceiptDetailOperationPage } from '../receiving/receipt-detail-operation-page';
import { LPNPage } from '../putaway/lpn-page';
import { ReceiptIdPage } from '../receiving/receipt-id-page';
import { ItemSerialNumberPage } from '../serial-numbers/item-serial-number-page';
import { OrlendPickingVerificationPage } from '../shipment-picking/verification/verification-pages';
import { TaskDetailVerificationPage } from '../task-work/cart/cart-pages';

/**
 * The place consists of digits alone, so a second reading of it could pass for a number. With
 * these amounts the page offers 2 as its quantity, and the tests expect that 2 to survive.
 */
const aPick = { fromLoc: '0012', totalQty: 48, fromQty: 24, csQty: 12 };

/**
 * A function rather than a constant, so that each test opens its page with objects of its own.
 */
const aLine = () => ({
  receiptDetail: {},
  uomList: [{ value: 1, name: 'Each', stdName: 'EA' }],
  inventoryStsList: [{ value: 'OK', name: 'Good' }],
  receiptContainerList: [],
});

describe.each([1, 8, 15])('with a scanner that takes %i ms a key', msPerKey => {
  /** The press of a button counts 50 ms after the tap: in the middle of this scan. */
  async function tapSubmitAndType(screen: PageScreen, code: string): Promise<void> {
    screen.tapQuickly('Submit');
    // One millisecond is left before the press counts, so it falls among the five keys of R1001 at
    // each of the three speeds.
    await vi.advanceTimersByTimeAsync(49);
    await screen.typeSlowly(code, msPerKey);
  }

  it.each([
    ['with Enter', (screen: PageScreen) => screen.press('Enter')],
    ['without', (screen: PageScreen) => screen.wait()],
  ])('a scan begun right after a tap on Submit is handed over whole and once, %s', async (_, end) => {
    const screen = await PageScreen.open(ReceiptIdPage);
    await tapSubmitAndType(screen, 'R1001');
    await end(screen);
    // Gives a second hand-over the time to show up; the expectation below would then find two
    // results instead of one.
    await screen.wait();
    expect(screen.results).toEqual([{ code: 'R1001' }]);
  });

  it.each([
    ['a pick', OrlendPickingVerificationPage, { taskDetail: aPick }, '2'],
    ['a putaway', DirectPutawayRecommendPage, { quantity: 3, uomList: [] }, '3'],
    ['a line on a cart', TaskDetailVerificationPage, { taskDetail: {} }, ''],
  ])('no code is the quantity of %s, but what a finger types', async (_, page, body, offered) => {
    const screen = await PageScreen.open(page, body);
    // Returns everything a stray code could disturb as one row: the cursor, the quantity, the
    // toast and the number of results.
    const scan = async (code: string, end: 'Enter' | '') => {
      await screen.wait(1000);
      await screen.typeSlowly(code, msPerKey);
      await (end ? screen.press(end) : screen.wait(100));
      return [screen.cursor, ...screen.values('Quantity'), screen.toast, screen.results.length];
    };
    // This first reading fills the place and brings the cursor to the quantity. The readings in
    // the loop then arrive at the wrong entry: the first repeat is passed over in silence, the
    // later ones are refused with a toast.
    await scan('0012', 'Enter');
    // Nobody reads a label three times by mistake.
    for (const [code, end, told] of [
      ['0012', 'Enter', ''],
      ['0012', '', 'Not taken: 0012'],
      ['B-7', 'Enter', 'Not taken: B-7'],
      ['B-7', '', 'Not taken: B-7'],
    ] as const)
      expect([code, end, ...(await scan(code, end))]).toEqual([code, end, 'Quantity', offered, told, 0]);
    // A finger comes later than what a scanner that stumbles still sends.
    await screen.wait(400);
    // The typed digits replace the offered number rather than follow it: where 2 was offered the
    // entry reads 12, not 212.
    await screen.typeSlowly('12', 200);
    expect(screen.values('Quantity')).toEqual(['12']);
  });

  // The tap and the Enter could each book the same scan. A counter of 1/5 shows that one number
  // was made; 2/5 would mean that it was booked twice.
  it('such a scan makes one serial number, not two', async () => {
    const screen = await PageScreen.open(ItemSerialNumberPage, { total: 5 });
    await tapSubmitAndType(screen, 'SN-0001');
    await screen.press('Enter');
    expect(document.querySelector('output')!.textContent).toBe('1/5');
    expect(document.querySelector('li')!.textContent).toContain('SN-0001');
  });

  it('nothing moves the cursor or selects the head of a scan that is arriving', async () => {
    const screen = await PageScreen.open(OrlendReceiptDetailOperationPage, aLine());
    const cursor = TestBed.inject(Cursor);
    const field = (name: string) => document.querySelector<HTMLElement>(`[name=${name}]`);
    cursor.moveTo(field('lot'));
    // Each wish comes in the middle of the scan. Granting `selectText` after ABC would let the D
    // overwrite these three letters, so the wishes have to wait.
    for (const [part, wish] of [
      ['ABC', () => cursor.selectText()],
      ['DEF', () => cursor.moveTo(field('lot'))],
    ] as const) {
      await screen.typeSlowly(part, msPerKey);
      wish();
    }
    await screen.typeSlowly('G', 200);
    await screen.typeSlowly('H', msPerKey);
    cursor.moveTo(field('quantity'));
    await screen.typeSlowly('I', msPerKey);
    await screen.wait();
    expect([screen.values('Lot'), screen.cursor]).toEqual([['ABCDEFGHI'], 'Quantity']);
  });
});

// The first reading goes into an input that says through `data-names` what its codes name. After a
// place, the same code is refused as a pallet without a toast; after a pallet, or an input without
// that mark, it is taken.
it.each([
  ['a place', 'place', ''],
  ['a pallet', 'pallet', 'C-01-03'],
  ['what was searched for', undefined, 'C-01-03'],
])('a second reading of %s on the page that asks for a pallet', async (_, names, taken) => {
  const screen = await PageScreen.open(LPNPage);
  const before = document.body.appendChild(document.createElement('input'));
  if (names) before.dataset['names'] = names;
  before.focus();
  await screen.scan('C-01-03');
  // The input is gone before the second reading, so what it named has to be remembered apart from
  // the element.
  before.remove();
  await screen.wait(1000);
  screen.touch('Pallet Id');
  await screen.scan('C-01-03');
  expect([screen.values('Pallet Id'), screen.toast]).toEqual([[taken], '']);
  expect(screen.results).toEqual(taken ? [{ LPN: taken }] : []);
  // The refusal holds for the repeated code alone: another label is taken straight afterwards.
  await screen.scan('LPN7');
  expect(screen.results.at(-1)).toEqual({ LPN: 'LPN7' });
});

it.each([
  ['a date', 'Expiration date', 200, OrlendReceiptDetailOperationPage, aLine(), '20271231', '20271231'],
  ['a place', 'Quantity', 200, OrlendPickingVerificationPage, { taskDetail: aPick }, '0012', '2'],
  ['a pallet', 'Quantity', 60, OrlendPickingVerificationPage, { taskDetail: aPick }, 'L-12', '2'],
  ['the next place', 'Quantity', 250, OrlendPickingVerificationPage, { taskDetail: aPick }, 'A-0012', '2'],
])(
  'a scanner that stumbles brings %s to "%s" whole or not at all, also after %i ms',
  async (_, caption, ms, page, body, code, stands) => {
    const screen = await PageScreen.open(page, body);
    await screen.scan('0012');
    // Breaks the code at each position in turn. L-12 broken after two signs leaves 12 as its tail,
    // which looks like a typed quantity, yet the 2 has to stay. At 0 the head is empty and the
    // code arrives in one piece.
    for (let stumble = 0; stumble < code.length; stumble++) {
      await screen.wait(1000);
      screen.touch(caption);
      await screen.typeSlowly(code.slice(0, stumble), 30);
      // The head was typed at 30 ms a key; taking that off makes the gap between the two parts
      // `ms` in all.
      await vi.advanceTimersByTimeAsync(ms - 30);
      await screen.typeSlowly(code.slice(stumble), 30);
      await screen.press('Enter');
      // The position is part of the comparison, so that a failure tells at which break it
      // happened.
      expect([stumble, screen.values(caption)]).toEqual([stumble, [stands]]);
    }
  },
);

// What was asked for decides whether two parts belong together. B and OLT-7 make BOLT-7, which is
// expected, so it is taken. B and ELT-7 make BELT-7, which is refused under its full name. A-
// followed by BOLT-7 is refused too, although the second part alone would match.
it.each([
  ['is in no doubt when a busy page keeps its scanner waiting', 'B', 100, 'OLT-7', 'BOLT-7', ''],
  ['is in no doubt when its scanner stops on the way', 'BO', 400, 'LT-7', 'BOLT-7', ''],
  ['is another one where its first key was', 'B', 100, 'ELT-7', '', 'Not taken: BELT-7'],
  ['is not what a scanner that stops sends at last', 'A-', 400, 'BOLT-7', '', 'Not taken: BOLT-7'],
])('the place that is asked for %s', async (_, head, ms, rest, stands, told) => {
  const screen = await PageScreen.open(OrlendPickingVerificationPage, {
    taskDetail: { ...aPick, fromLoc: 'BOLT-7' },
  });
  await screen.typeSlowly(head, 1);
  await screen.wait(ms);
  await screen.scan(rest);
  expect([screen.values('Location'), screen.toast]).toEqual([[stands], told]);
});

it('a place that is read again, without an Enter or after a finger has typed, is neither a pallet nor a quantity', async () => {
  const screen = await PageScreen.open(OrlendPickingVerificationPage, { taskDetail: aPick });
  await screen.scan('0012');
  // A finger has changed the quantity from 2 to 1. The place must still be recognised when it is
  // read again, or its digits would replace that 1.
  await screen.typeSlowly('1', 1000);
  await screen.scan('0012');
  expect(screen.values('Quantity')).toEqual(['1']);
  await screen.goTo(LPNPage);
  screen.type('0012');
  await screen.wait(1000);
  expect(screen.values('Pallet Id')).toEqual(['']);
});

it('two digits that a quick finger types into a date stay', async () => {
  const screen = await PageScreen.open(OrlendReceiptDetailOperationPage, aLine());
  screen.touch('Expiration date');
  await screen.typeSlowly('2027', 200);
  // Two keys 40 ms apart are much quicker than the rest of the date. They must not be dropped as a
  // piece of a scan, or the entry would read 202731.
  await screen.typeSlowly('12', 40);
  await screen.wait(200);
  await screen.typeSlowly('31', 200);
  expect(screen.values('Expiration date')).toEqual(['20271231']);
});

// Place and quantity could both be 12, so the text cannot tell them apart; the pace must. Each of
// the three readings leaves the offered 2 and is refused with a toast.
it('a position that reads like a quantity is none, however often it is read', async () => {
  const screen = await PageScreen.open(OrlendPickingVerificationPage, {
    taskDetail: { ...aPick, fromLoc: '12' },
  });
  await screen.scan('12');
  for (let readings = 0; readings < 3; readings++) {
    await screen.wait(1000);
    await screen.scan('12');
    expect([screen.values('Quantity'), screen.toast]).toEqual([['2'], 'Not taken: 12']);
  }
});

describe('the actions of the receiving form', () => {
  async function openActions(): Promise<PageScreen> {
    const screen = await PageScreen.open(OrlendReceiptDetailOperationPage, aLine());
    document.querySelector<HTMLElement>('.bottomSheetToggleButton')!.click();
    await screen.wait();
    return screen;
  }

  it('complain of nothing once their page has been left', async () => {
    // A sheet answers only when it has slid away.
    vi.spyOn(MatBottomSheetRef.prototype, 'afterDismissed').mockImplementation(() =>
      timer(150).pipe(map(() => FormAction.SUBMIT)),
    );
    const screen = await openActions();
    await screen.leave();
    await screen.wait(200);
    expect(screen.toast).toBe('');
  });

  it('keep the cursor from the page beneath, whose wish waits until they have gone', async () => {
    const screen = await openActions();
    TestBed.inject(Cursor).moveTo(document.querySelector<HTMLElement>('[name=lot]'));
    // The move to the lot was asked for while the sheet was open, so the focus is still on the
    // sheet. The wish is kept, not dropped: the lot gets the cursor after the tap on the backdrop.
    expect(document.activeElement!.textContent).toContain('Submit');
    document.querySelector<HTMLElement>('.cdk-overlay-dark-backdrop')!.click();
    await screen.wait();
    expect(screen.cursor).toBe('Lot');
  });
});
