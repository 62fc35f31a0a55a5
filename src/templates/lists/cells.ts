import type { TranslateService } from '@ngx-translate/core';
import { listOfCodes } from '@core/texts/unbroken';
import type { Row } from '@pagelets/work-list/row-selection';
import type { WorkListComponent } from '@pagelets/work-list/work-list';
import { isTwoPhase } from '@projects/warehouse/records/picking-details';
import { inOneUnit, quantityText, type Translate } from '@projects/warehouse/records/quantities';
import { asFlag } from '@projects/warehouse/records/readings';
import { isDone } from '@projects/warehouse/records/status';

/** How a cell shows its field. */
export interface CellKind {
  /** Class of the cell and of its header. */
  look?: 'code' | 'number' | 'number note' | 'open-quantity' | 'large' | 'note' | 'expand';
  /** Without it the cell shows the field as it is. */
  text?(value: Row[string], row: Row, translate: Translate): string;
  /** What a tap on the text does. */
  link?(list: WorkListComponent, row: Row): void;
  /** A button in place of a text; a round one shows its icon only. */
  button?: { icon: string; name: string; isRound?: boolean; press(list: WorkListComponent, row: Row): void };
}

const finishedText = (isFinished: unknown): string => (isFinished ? 'Finished' : 'Not finished');

function phaseText({ twoPhaseFlag, hasTransitLoc }: Row): string {
  if (!isTwoPhase({ twoPhaseFlag })) return 'One phase';
  // This is no flag: a small "y" has always stood for the first phase.
  const isSecond = String(hasTransitLoc).trim() !== 'y' && asFlag(hasTransitLoc) === 1;
  return isSecond ? 'The second of two phases' : 'The first of two phases';
}

/** A plate may not fit its cell: a tap shows it whole, in a text that the row fills. */
const plate = (text: string): CellKind => ({
  link: (list, row) => void list.showBasicConfirm('Trailer plate', text, row),
});

const inCasesText: CellKind['text'] = (quantity, { csQty }, translate) =>
  quantityText(quantity, csQty, translate);

const check = { icon: 'check', name: 'Submit', isRound: true };

/** The kinds of cells. A new kind is one more entry here. */
export const cells = {
  text: {},
  code: { look: 'code' },
  /** Read at arm's length: where to go, how much to take. */
  large: { look: 'large' },
  note: { look: 'note' },
  /** Codes joined by ",": a line breaks between two of them, and not within one. */
  codes: { text: listOfCodes },
  number: { look: 'number' },
  /** Cases and loose eaches: 2Case 5Each. */
  cases: { look: 'number', text: inCasesText },
  /** The same beside one that matters more. */
  casesNote: { look: 'number note', text: inCasesText },
  /** The same where it is what the row is about. */
  openQuantity: { look: 'open-quantity', text: inCasesText },
  /** The same where the page behind the row counts in eaches alone. */
  openEaches: {
    look: 'open-quantity',
    text: (quantity, _, translate) => quantityText(quantity, 0, translate),
  },
  /** In two cells: the number, and the unit of the row's `quantity`. */
  caseNumber: { look: 'number', text: (quantity, { csQty }) => String(inOneUnit(quantity, csQty).number) },
  caseUnit: { text: (_, { quantity, csQty }, translate) => translate(inOneUnit(quantity, csQty).word) },
  /** The button that shows and hides the row's details. */
  expand: { look: 'expand' },
  finished: { text: (status, _, translate) => translate(finishedText(isDone(status))) },
  /** The same for a field that says yes or no. */
  done: { text: (isFinished, _, translate) => translate(finishedText(isFinished)) },
  phase: { look: 'note', text: (_, row, translate) => translate(phaseText(row)) },
  shipmentPlate: plate('Shipment:%%code%%, Trailer Plate:%%trailerPlate%%'),
  loadPlate: plate('Load:%%id%%, Trailer Plate:%%trailerPlate%%'),
  /** Several have a line each. */
  translated: { text: (keys, _, translate) => [keys].flat().map(translate).join('\n') },
  /** Selects the row, and hands it on where the list submits at once. */
  select: { button: { ...check, press: (list, row) => list.toggleSelectRow(row, true) } },
  /** The same, but a second press lets the row go. */
  toggle: { button: { ...check, press: (list, row) => list.toggleSelectRow(row) } },
  /** Hands on the row and selects nothing. */
  print: { button: { icon: 'print', name: 'Print', press: (list, row) => list.completeOnRow(row) } },
} satisfies Record<string, CellKind>;

export type Cell = keyof typeof cells;

export const cellKind = (cell: Cell = 'text'): CellKind => cells[cell];

/** What a cell shows of any value that a server may send: a status can be a number. */
export function cellText(
  { text }: CellKind,
  value: Row[string],
  row: Row,
  translator: TranslateService,
): unknown {
  const translate = (key: unknown) => (key == null || key === '' ? '' : translator.instant(String(key)));
  return text ? text(value, row, translate) : value;
}

/** "20261012" or "2Case 5Each", whose numbers must not wrap. More than ten digits are a code, which may. */
export const isFigure = (text: unknown): boolean => /^(\d(?!\d{10})\S{0,13}( |$))+$/.test(String(text));
