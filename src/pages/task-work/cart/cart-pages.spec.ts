/*
 * Drives the two cart pages through a rendered screen and a scripted server. The tests cover which
 * line a position books, when the page hands back its result, and what a refusal or a failed
 * verification leaves behind. Most go through open, which builds the cart, and submit, which
 * enters a position, and then compare the calls the server got with what is left on the lines. The
 * page works on the very line objects that open builds, so a booking shows in them.
 */
import { TestBed } from '@angular/core/testing';
import { FlowService } from '@core/flow/flow-service';
import { PageButtons } from '@core/host/page-buttons';
import { Refusal } from '@core/records/reply';
import type { TaskDetail } from '@projects/warehouse/records';
import { PageScreen } from '@testing/page-screen';
import { ScriptedServer } from '@testing/scripted-server';
import { PickByCartPage, PutawayByCartPage } from './cart-pages';

const PICK = 'confirmPickingTaskDetail';

/** Opens a cart whose lines have the ids 1, 2, … and, unless they say otherwise, ten left at position "P1". */
async function open(given: Partial<TaskDetail>[], type = PickByCartPage, cartCode = '') {
  // The given keys are spread last and win over the defaults: { fromQty: 0 } makes a line that is
  // done from the start. Ids follow the index, so the second line has the id 2.
  const detailList = given.map((line, index) => ({
    ...{ id: index + 1, itemCode: 'COD', pickingCartPos: 'P1', fromQty: 10 },
    ...line,
  }));
  const cartTaskDetail = { fromLoc: 'A-01', toLoc: 'B-02', detailList };
  // The codes in positions matter to the verification dialog, which refuses them as a scanned
  // quantity. They need not match the positions of the lines.
  const page = await PageScreen.open(type, {
    cartCode,
    cartTaskDetail,
    positions: ['3', '5'],
    pickingPref: { pickMethod: 'GROUP' },
  });
  // The field has to be touched first, because this form puts no cursor into it by itself.
  const submit = async (position: string) => {
    page.touch('Position');
    page.type(position);
    await page.wait();
    await page.tap('Submit');
  };
  return { page, submit, server: new ScriptedServer(), left: () => detailList.map(line => line.fromQty) };
}

it('books the open lines of a position one by one, and hands back when none is left', async () => {
  const { page, submit, server, left } = await open([{ fromQty: 0 }, {}, { fromQty: 4 }]);
  await submit('P1');
  expect([left(), page.values('Position'), page.results]).toEqual([[0, 0, 4], [''], []]);
  await submit('P1');
  expect(server.got(PICK)).toEqual([
    { pickMethod: 'GROUP', qty: 10, taskDetailId: 2 },
    { pickMethod: 'GROUP', qty: 4, taskDetailId: 3 },
  ]);
  expect(page.results).toEqual([{}]);
});

it('hands back, whatever the position, when a colleague has done the rest', async () => {
  const { page, submit, server } = await open([{ fromQty: 0 }]);
  await submit('P1');
  // With nothing left, the pagelet returns before it looks for the position, hence neither a
  // message nor a call.
  expect([page.toast, page.results, server.calls]).toEqual(['', [{}], []]);
});

// The code of the server may be padded or a number, while the operator enters plain text: "P1"
// finds "P1  ", and "3" finds 3. The cast only lets the number past the type.
it.each(['P1  ', 3])('finds the position that the server calls "%s"', async position => {
  const { page, submit } = await open([{ pickingCartPos: position as string }]);
  await submit(String(position).trim());
  expect([page.toast, page.results]).toEqual(['', [{}]]);
});

it('names the lot of each line', async () => {
  await open([{ itemName: 'Cod', lot: 'LOT-A' }, { itemName: 'Cod' }]);
  const names = [...document.querySelectorAll('tbody td:nth-child(5)')].map(({ textContent }) => textContent);
  expect(names).toEqual(['Cod, LOT-A', 'Cod']);
});

it('books no line without a place under that of the others', async () => {
  const lines = [{ toLoc: 'B-02' }, { toLoc: undefined, pickingCartPos: 'P2' }];
  const { page, submit, server, left } = await open(lines, PutawayByCartPage, 'CART-1');
  await submit('P2');
  expect([page.toast, server.calls]).toEqual(['No location is planned for this position.', []]);
  await page.answerMessage();
  await submit('P1');
  expect(left()).toEqual([0, 10]);
});

// Here no line has a place, so the pagelet's own check lets the line pass. The refusal has to come
// from the booking, for which the scripted answer names no toLoc either.
it('books no line for which the server has no place either, though its group names one', async () => {
  const { page, submit, server } = await open([{ toLoc: undefined }], PutawayByCartPage, 'CART-1');
  server.answer('getPutawayTaskDetailById', { id: 1, fromQty: 10 });
  await submit('P1');
  expect([page.toast, server.got('confirmPutawayTaskDetail')]).toEqual([
    'No location is planned for this position.',
    [],
  ]);
});

// Both lines stand at P1. Those with a place are searched first, so the id 2 is booked although
// the id 1 comes earlier in the list.
it('books the line that has a place, where another one at its position has none', async () => {
  const lines = [{ toLoc: undefined }, { toLoc: 'B-02' }];
  const { submit, server } = await open(lines, PutawayByCartPage, 'CART-1');
  await submit('P1');
  expect(server.got('confirmPutawayTaskDetail')).toEqual([{ qty: 10, taskDetailId: 2 }]);
});

it('puts away in the same way', async () => {
  const { page, submit, server } = await open([{}], PutawayByCartPage, 'CART-1');
  expect(page.facts).toEqual({ 'Cart code': 'CART-1', 'To location': 'B-02' });
  await submit('P1');
  expect(server.got('confirmPutawayTaskDetail')).toEqual([{ qty: 10, taskDetailId: 1 }]);
});

it.each([
  ['', 'Required'],
  ['p1', 'Cannot find task on the position'],
  ['P2', 'Cannot find task on the position'],
  ['P1', 'Location is frozen'],
])('answers the position "%s" with "%s", and keeps it until the next is typed', async (position, toast) => {
  // The second line makes P2 a known position without anything open, which is answered like the
  // unknown "p1", a code that differs from P1 only in case. Only P1 gets as far as the server, and
  // its refusal must leave the ten untouched.
  const { page, submit, server, left } = await open([{}, { pickingCartPos: 'P2', fromQty: 0 }]);
  server.answer(PICK, new Refusal('Location is frozen'));
  await submit(position);
  expect([page.toast, page.values('Position'), left()]).toEqual([toast, [position], [10, 0]]);
  page.type('3');
  expect(page.values('Position')).toEqual(['3']);
});

it('waits for the operator: no cursor by itself, no submit by Enter, no question before Reset', async () => {
  const { page, server } = await open([{}]);
  expect(page.cursor).toBe('');
  page.touch('Position');
  await page.scan('P1');
  await page.tap('Reset');
  expect([server.calls, page.values('Position')]).toEqual([[], ['']]);
});

describe('a line that wants to be verified', () => {
  const both = { verifyItem: 1, verifyQuantity: 1 };

  // The columns are the flags, the item code, the quantity and the rest, so 4 of 10 leaves 6.
  // Either flag alone opens the dialog. With verifyQuantity alone the item is not compared, and
  // SALMON passes for COD.
  it.each([
    [both, 'cod', '4', 6],
    [both, 'COD', '10', 0],
    [{ verifyQuantity: 1 }, 'SALMON', '4', 6],
    [{ verifyItem: 1 }, 'COD', '4', 6],
  ])('with %o is left by %s and %s at %s', async (flags, itemCode, quantity, rest) => {
    const { page, submit, left } = await open([flags]);
    await submit('P1');
    await page.scan(itemCode);
    await page.scan(quantity);
    expect([left(), page.dialog, page.toast]).toEqual([[rest], '', '']);
  });

  // The cursor goes to the first field that fails. After a wrong item both values are scanned
  // again; after 0 or 10.5, against ten open, the quantity alone is enough.
  it.each([
    ['SALMON', '4', 'Item code', ['COD', '4']],
    ['COD', '0', 'Quantity', ['4']],
    ['COD', '10.5', 'Quantity', ['4']],
  ])('does not take %s and %s, and waits at the %s for %o', async (itemCode, quantity, field, correction) => {
    const { page, submit, left } = await open([both]);
    await submit('P1');
    await page.scan(itemCode);
    await page.scan(quantity);
    expect([page.toast, page.cursor, left()]).toEqual(['Task execution verification failed', field, [10]]);
    for (const code of correction) await page.scan(code);
    expect([page.toast, left()]).toEqual(['', [6]]);
  });

  it.each(['COD', '4000100'])(
    'takes the right item %s after a wrong one, also at the quantity',
    async code => {
      // The second label is read after SALMON has been entered. It must replace the item code,
      // whether it is the code itself or a barcode of the line, and not end up as a quantity.
      const { page, submit, left } = await open([{ ...both, barcodes: [{ barcode: '4000100' }] }]);
      await submit('P1');
      for (const label of ['SALMON', code]) await page.scan(label);
      expect([page.values('Item code'), page.cursor, page.toast]).toEqual([[code], 'Quantity', '']);
      await page.scan('4');
      expect(left()).toEqual([6]);
    },
  );

  // Both 3 and 5 are positions of the cart, so a scan of either is refused as a quantity. The same
  // 3 typed slowly counts as meant, and 10 less 3 leaves 7.
  it('takes no position that is read for a quantity, but what a finger types', async () => {
    const { page, submit, left } = await open([{ ...both, pickingCartPos: '3' }]);
    await submit('3');
    await page.scan('COD');
    for (const position of ['3', '5']) {
      await page.scan(position);
      expect([page.toast, page.cursor, left()]).toEqual([`Not taken: ${position}`, 'Quantity', [10]]);
      await page.wait(1000);
    }
    await page.typeSlowly('3', 200);
    await page.press('Enter');
    expect(left()).toEqual([7]);
  });

  // Leaving the dialog yields no quantity, so nothing is booked and the position stays. The spy
  // shows that the flow itself does not go back, and the second Submit that the dialog can be
  // opened again.
  it('is given up with the back key, which closes only the dialog', async () => {
    const { page, submit, server } = await open([both]);
    const back = vi.spyOn(TestBed.inject(FlowService), 'navigateBack');
    await submit('P1');
    TestBed.inject(PageButtons).navigateBack();
    await page.wait(200);
    expect([page.dialog, page.values('Position'), server.calls, back.mock.calls]).toEqual([
      '',
      ['P1'],
      [],
      [],
    ]);
    await page.tap('Submit');
    expect(page.cursor).toBe('Item code');
  });
});
