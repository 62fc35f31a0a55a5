import type { Entry } from '@pagelets/entry/entry';
import { readBarcodes } from '@projects/warehouse/booking/task-lines';
import type { TaskDetail } from '@projects/warehouse/records';
import { goodsText } from '@projects/warehouse/records/task-work';
import type { FlowTools } from '@projects/warehouse/steps/flow-tools';
import type { Fact, ScanEntry } from '../../family/scan-form';
import {
  firstMismatch,
  flagOf,
  isNamedThere,
  type Counted,
  type LineField,
  type LineValues,
} from './line-rules';

const captions: Record<LineField, string> = {
  itemCode: 'Item code',
  fromLoc: 'From location',
  toLoc: 'To location',
  quantity: 'Quantity',
  fromLPN: 'LPN',
  pickingCartPos: 'Cart position',
};

const named: Partial<Record<LineField, Entry['names']>> = {
  itemCode: 'item',
  fromLoc: 'place',
  toLoc: 'place',
  fromLPN: 'pallet',
};

/** What the forms for the pick and for the putaway of a task line have in common. */
export class LineForm {
  constructor(
    private readonly line: TaskDetail,
    private readonly counted: Counted,
    private readonly fields: LineField[],
  ) {}

  facts(place: 'fromLoc' | 'toLoc'): Fact[] {
    const { line, counted } = this;
    return [
      { label: 'Item name', value: goodsText(line), wide: true },
      { label: captions[place], value: () => line[place], look: 'place' },
      { label: captions.quantity, value: counted.convertedQty, unit: counted.convertedUnit, look: 'amount' },
    ];
  }

  /** Each says behind its caption what it expects, for which half a row is too short. */
  entries(translate: (key: string) => string): ScanEntry<LineValues>[] {
    const { line, counted, fields } = this;
    const isNamedAt = (field: LineField, code: string) =>
      field !== 'quantity' && isNamedThere(line, field, code);
    return fields.map(field => ({
      field,
      label: captions[field],
      span: 12,
      hint: () =>
        field === 'quantity' ? `(${counted.convertedQty}${translate(counted.convertedUnit)})` : line[field],
      ...(field === 'quantity' ? { kind: 'number' } : { expects: code => isNamedAt(field, code) }),
      // A locked entry takes no label, but what that names is known. A position on a cart is a mere number.
      refuses: code => fields.some(other => other !== field && named[other] && isNamedAt(other, code)),
      names: named[field],
      // Not every line has a place on a cart.
      required: flagOf(line, field, fields) === 1 && field !== 'pickingCartPos',
      locked: flagOf(line, field, fields) === 0,
    }));
  }

  /** The first of the fields that does not agree with the line. */
  async firstMismatch<Field extends LineField>(
    fields: Field[],
    values: LineValues,
    tools: FlowTools,
  ): Promise<Field | undefined> {
    const { line, counted } = this;
    const failed = firstMismatch(fields, values, line, counted);
    if (failed !== 'itemCode' || line.barcodes) return failed;
    // While the server does not answer, no item is wrong.
    await readBarcodes(tools, line);
    return firstMismatch(fields, values, line, counted);
  }

  /** The expected values of the entries whose flag meets the test. */
  expectedWhere(test: (flag: number, field: LineField) => boolean): LineValues {
    const { line, counted, fields } = this;
    const tested = fields.filter(field => test(flagOf(line, field, fields), field));
    return Object.fromEntries(
      tested.map(field => [field, field === 'quantity' ? counted.convertedQty : line[field]]),
    );
  }
}
