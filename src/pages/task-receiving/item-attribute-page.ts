import { Component } from '@angular/core';
import type { Cell, Entry } from '@pagelets/entry/entry';
import type { GoodsAttributes, ReceiptDetail } from '@projects/warehouse/records';
import { isKnown, type KnownLabels } from '@projects/warehouse/records/codes';
import { FlowPage, formPage, GeneratedPage, isHandHeld, PAGE_FRAME, PageFrame } from '../family';

type AttributeEntry = Entry<KnownLabels & { receiptDetail: ReceiptDetail }, GoodsAttributes>;

/** The line says whether a value is wanted, and what it must look like. */
const governed = (
  entry: AttributeEntry,
  flag: keyof ReceiptDetail,
  pattern: keyof ReceiptDetail & (`${string}Pattern` | `pattern${number}`),
): AttributeEntry => ({
  ...entry,
  // In a third of a hand-held neither the name of an attribute has room nor what is wrong with it.
  span: isHandHeld() ? 12 : 4,
  required: ({ receiptDetail }) => receiptDetail?.[flag],
  locked: ({ receiptDetail }) => !receiptDetail?.[flag],
  pattern: ({ receiptDetail }) => receiptDetail?.[pattern],
});

/** Batch, lot and free attributes, as far as the line asks for them. */
@FlowPage('VelkorNextHandset', 'ItemAttributePage')
@Component({ selector: 'item-attribute-page', imports: [PageFrame], template: PAGE_FRAME })
export class ItemAttributePage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ItemAttributePage'>('Item Attribute', {
    name: 'ItemAttributeForm',
    fields: [
      'batch',
      'lot',
      'manufactureDate',
      'expirationDate',
      'agingDate',
      'attribute1',
      'attribute2',
      'attribute3',
      'attribute4',
    ],
    entries: [
      governed({ field: 'batch', label: 'Batch', refuses: isKnown }, 'batchActive', 'batchPattern'),
      governed({ field: 'lot', label: 'Lot', refuses: isKnown }, 'lotActive', 'lotPattern'),
      // The places of the three dates, which this page does not ask for.
      ...Array.from({ length: isHandHeld() ? 0 : 3 }, (): Cell => ({ span: 4 })),
      ...([1, 2, 3, 4] as const).map(n =>
        governed(
          { field: `attribute${n}`, label: ({ receiptDetail }) => receiptDetail?.[`attributeName${n}`] },
          `active${n}`,
          `pattern${n}`,
        ),
      ),
    ],
  });
}
