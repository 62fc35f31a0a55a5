/*
 * Tries the two lists of received containers, one that takes a check-in back and one that prints
 * labels. Both are opened through `PageScreen` and worked through the shared `list`, whose buttons
 * are found by container code. The first list reports the chosen container as its result; the
 * second calls the printer and stays where it is. For the second the test replaces the loading of
 * the label template and the print call, so that either can fail.
 */
import { TestBed } from '@angular/core/testing';
import { FlowService } from '@core/flow/flow-service';
import '@projects/registrations';
import { ListScreen } from '@testing/list-screen';
import { PageScreen } from '@testing/page-screen';
import { OrlendReceiptContainerListPage } from './receipt-container-list-page';
import { OrlendReceiptContainerPrintListPage } from './receipt-container-print-list-page';

/**
 * The status may come as a number or as text. 25 pieces at 12 to a case show as 2Case 1Each.
 */
const container = (containerCode: string, status: number | string = 100) => ({
  containerCode,
  status,
  itemName: 'Cod',
  lot: 'L1',
  quantity: 25,
  csQty: 12,
});

const list = new ListScreen();

it('offers every check-in that can still be taken back, again after "No" and afresh after "Yes"', async () => {
  const [a, b] = [container('LPN1'), container('LPN2')];
  const page = await PageScreen.open(OrlendReceiptContainerListPage, {
    listData: [a, b, container('LPN3', '900')],
  });
  expect(list.headers).toEqual(['LPN', 'Status', 'Item name', 'Lot', 'Quantity', '']);
  expect(list.rows).toEqual([
    'LPN1 | Not finished | Cod | L1 | 2Case 1Each | check',
    'LPN2 | Not finished | Cod | L1 | 2Case 1Each | check',
    'LPN3 | Finished | Cod | L1 | 2Case 1Each | ',
  ]);
  list.press('LPN1');
  // The same list again stands for a No, and LPN1 can be pressed once more. The list without LPN1
  // further down stands for a Yes.
  await page.showAgain({ listData: [a, b] });
  list.press('LPN1');
  await page.showAgain({ listData: [b] });
  expect(list.rows).toEqual(['LPN2 | Not finished | Cod | L1 | 2Case 1Each | check']);
  list.press('LPN2');
  expect(page.results).toEqual([[a], [a], [b]]);
});

it('an Enter that only takes away that a label was not taken chooses no other container', async () => {
  const listData = [container('LPN1'), container('LPN2')];
  const page = await PageScreen.open(OrlendReceiptContainerListPage, { listData });
  await page.scan('LPN2');
  await page.wait(1000);
  expect(page.toast).toBe('Not taken: LPN2');
  // The first Enter is used up by the message. The second one takes the first container of the
  // list, not the LPN2 that was scanned.
  await page.press('Enter');
  expect([page.toast, page.results]).toEqual(['', []]);
  await page.press('Enter');
  expect(page.results).toEqual([[listData[0]]]);
});

it('prints the label of the container whose button is pressed, as often as it is pressed', async () => {
  const body = {
    receiptDetail: { receiptCode: 'R1', csQty: 5 },
    receiptContainerList: [container('LPN1'), container('LPN2', 900)],
    containerLabelTemplateFile: 'receiving-container.ejs',
  };
  const page = await PageScreen.open(OrlendReceiptContainerPrintListPage, body);
  // Two loads go wrong in different ways, the third gives the template, and any later one would
  // fail.
  const file = vi
    .fn()
    .mockRejectedValueOnce('No such file')
    .mockResolvedValueOnce('')
    .mockResolvedValueOnce('<%= data.receiptId %> <%= data.LPN %> <%= data.convertedQty %>')
    .mockRejectedValue('Out of reach');
  const printer = vi.fn().mockRejectedValueOnce('Out of paper');
  const flowService = TestBed.inject(FlowService);
  vi.spyOn(flowService, 'loadResource').mockImplementation(file);
  // Taken before the spy is set, so that calls other than printing still reach the real method and
  // do not end in the spy again.
  const invoke = flowService.doInvocation.bind(flowService);
  vi.spyOn(flowService, 'doInvocation').mockImplementation((path, message, body) =>
    path.endsWith(':printZebraLabel') ? printer(body.labelContent) : invoke(path, message, body),
  );
  const press = async (code: string) => {
    list.press(code);
    await page.wait();
  };

  await press('LPN1');
  expect(page.toast).toBe('No such file');
  await press('LPN1');
  expect(page.toast).toBe('No answer from the server');
  await press('LPN1');
  expect(page.toast).toBe('Out of paper');
  await press('LPN1');
  await press('LPN2');
  // Another copy of the same.
  await page.press('Enter');
  // Where labels were printed before, the network may be gone.
  await page.goTo(OrlendReceiptContainerPrintListPage, body);
  await press('LPN1');
  // The call that ran out of paper counts as well. The 5 is the `csQty` of the receipt, not the 12
  // or the 25 of the container.
  expect(printer.mock.calls).toEqual([
    ['R1 LPN1 5'],
    ['R1 LPN1 5'],
    ['R1 LPN2 5'],
    ['R1 LPN2 5'],
    ['R1 LPN1 5'],
  ]);
  // Once a template has arrived it is kept, even when the page is opened anew; a fourth load would
  // have been rejected.
  expect(file).toHaveBeenCalledTimes(3);
  expect(page.results).toEqual([]);
});
