/*
 * Checks that goods with fractional quantities are counted alike everywhere. The first test puts
 * one line through a table of readers, each of which brings the output of one function into the
 * same form, such as 3Case, so that a single comparison covers them all. The second goes the other
 * way: it keys the shown quantity into the pages and expects the exact quantity in eaches back,
 * from the result of the page or from the call to the server.
 */
import type { Type } from '@angular/core';
import type { PageBase } from '@core/pages/page-base';
import { checkInLabel } from '@projects/warehouse/labels/container-label';
import { getConvertedQty, inOneUnit, quantityText } from '@projects/warehouse/records/quantities';
import { groupByLot } from '@projects/OrlendReceivingNextHandset/receiving/receiving-steps';
import {
  pickOptions,
  quantityTexts,
} from '@projects/OrlendReceivingNextHandset/shipment-picking/pick-quantities';
import { PageScreen } from '@testing/page-screen';
import { ScriptedServer } from '@testing/scripted-server';
import { mapValues } from 'es-toolkit';
import { receivingQuantity } from '../receiving/receiving-rules';
import { displayUnit } from '../shipment-picking/verification/display-unit';
import {
  OrlendPickingGroupVerificationPage,
  OrlendPickingVerificationPage,
} from '../shipment-picking/verification/verification-pages';
import { countedForPick, countedForPutaway } from '../task-work/verification/line-rules';
import {
  PickingVerificationPage,
  PutawayVerificationPage,
} from '../task-work/verification/verification-pages';

const inWords = (key: string) => ({ CS: 'Case', EA: 'Each' })[key] ?? key;
/**
 * All quantities are the same, so whichever a reader counts from, it sees the full line. Both
 * places are A-01, so one scan answers a page that checks where the goods come from and one that
 * checks where they go.
 */
const aLine = (eaches: number, csQty: number) => ({
  ...{ id: 7, status: 100, itemCode: 'COD', fromLoc: 'A-01', toLoc: 'A-01', csQty },
  ...{ fromQty: eaches, totalQty: eaches, openQty: eaches },
  ...{ verifyItem: 0, verifyLocation: 1, verifyQuantity: 1, verifyCartPos: 0 },
});
type Line = ReturnType<typeof aLine>;
const shown = ({ convertedQty, convertedUnit }: { convertedQty: number; convertedUnit: string }) =>
  convertedQty + convertedUnit;

/** What every place that counts packs makes of a line. */
const places: Record<string, (line: Line) => string> = {
  list: ({ fromQty, csQty }) => quantityText(fromQty, csQty, inWords),
  'list with a cell for the unit': ({ fromQty, csQty }) => Object.values(inOneUnit(fromQty, csQty)).join(''),
  'list of picks': line => quantityTexts(line, inWords).convertedFromQty!,
  'parts of a pick': line => pickOptions(line, inWords)[0].description,
  'form of a pick': line => shown(displayUnit(line)),
  'form of a task line': line => shown(countedForPick(line)),
  'form of a putaway': line => shown(countedForPutaway(line, line.fromQty)),
  'head of receiving': line => receivingQuantity(line, inWords).split(' / ')[0],
  // No case at all is said, too.
  'total of a receipt line': line => receivingQuantity(line, inWords).replace(/.* \/ (0Case)?/, ''),
  'offer at the dock': ({ fromQty: quantity, csQty }) => {
    // Gives the unit as a key, CS or EA, so it is put into words afterwards.
    const { convertedQty, uomName } = getConvertedQty({ quantity, csQty }, inWords);
    return convertedQty + inWords(uomName);
  },
  // The second container has no quantity and no csQty; it must not change what is read for the
  // first.
  history: ({ fromQty, csQty }) => {
    const containers = [
      { quantity: fromQty, csQty, convertedQtyUm: 'CS' },
      { quantity: 0, convertedQtyUm: 'EA' },
    ];
    const [{ convertedQty, convertedQtyUm }] = groupByLot(containers as Parameters<typeof groupByLot>[0]);
    return convertedQty + inWords(convertedQtyUm!);
  },
  // It has a place for cases alone.
  label: line => {
    const receiptContainer = { quantity: line.fromQty };
    const label = { receiptDetail: line, receiptContainer, totalContainers: 1, LPN: '' };
    // Zero cases, or no number, makes the label fall back to the quantity in eaches.
    const cases = Number(checkInLabel(label, inWords).data.convertedQty);
    return cases ? `${cases}Case` : `${line.fromQty}Each`;
  },
};

// Cases are shown only when the eaches divide evenly, and the rows are chosen where floating point
// gets this wrong: 8.1 / 2.7 gives 2.9999999999999996, and 10.8 % 3.6 leaves a tiny rest instead
// of 0, yet both are 3 cases. 1999.999 of 2000 is close to a case as well but is really short, so
// it must not be rounded up.
it.each([
  [0.333, 12, '0.333Each'],
  [7.5, 12, '7.5Each'],
  [10.8, 3.6, '3Case'],
  [8.1, 2.7, '3Case'],
  [1999.999, 2000, '1999.999Each'],
])('%d at %d to a case read %s wherever they are shown', (eaches, csQty, text) => {
  // Compares all places at once, so a failure names each one that differs.
  expect(mapValues(places, read => read(aLine(eaches, csQty)))).toEqual(mapValues(places, () => text));
});

type Entered = [goods: string, page: Type<PageBase>, body: (line: Line) => object, result: string];

// With a csQty of 0 there is no case to count in, and 12.5 is keyed as it is. At 2.7 to a case the
// operator keys 3, and 8.1 has to come back exactly, though 3 * 2.7 gives 8.100000000000001.
describe.each([
  [12.5, 0, '12.5'],
  [0.333, 12, '0.333'],
  [8.1, 2.7, '3'],
])('all of %d at %d to a case', (eaches, csQty, keyed) => {
  it.each<Entered>([
    ['a detail', OrlendPickingVerificationPage, taskDetail => ({ taskDetail }), 'qty'],
    ['a task line', PickingVerificationPage, taskDetail => ({ taskDetail }), 'quantity'],
    ['a putaway', PutawayVerificationPage, taskDetail => ({ taskDetail }), 'quantity'],
    [
      'a part of a group',
      OrlendPickingGroupVerificationPage,
      line => ({ groupedTaskDetail: line, partialFlag: true, partialQuantity: line.fromQty }),
      'partialConfirmedQty',
    ],
  ])('is taken of %s when he keys it, and handed on', async (_, type, body, result) => {
    const page = await PageScreen.open(type, body(aLine(eaches, csQty)));
    const server = new ScriptedServer();
    await page.scan('A-01');
    await page.scan(keyed);
    // Some pages hand the quantity on as their result, others send it to the server. Object.assign
    // skips a source that is undefined, so both ways end in one record.
    const handedOn = Object.assign({}, page.results[0], server.got('confirmPickingTaskDetail')[0]);
    expect([page.toast, handedOn]).toMatchObject(['', { [result]: eaches }]);
  });
});
