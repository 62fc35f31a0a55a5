import { Component } from '@angular/core';
import type { ItemMeasure } from '@projects/warehouse/records';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

/** Unlike other flags of the server, these two count as set when they are 0. */
const isSet = (flag: unknown): boolean => String(flag ?? false) !== 'false';

const measure = { kind: 'number', span: 4 } as const;
const size = { ...measure, required: (item: ItemMeasure) => isSet(item.recordItemSizeWeight) };
const packing = { ...measure, required: (item: ItemMeasure) => isSet(item.collectCsQty) };

/** The packing data of an item; the server says which must be given. */
@FlowPage('VelkorNextHandset', 'ItemUnitOfMeasurePage')
@Component({ selector: 'item-unit-of-measure-page', imports: [PageFrame], template: PAGE_FRAME })
export class ItemUnitOfMeasurePage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:ItemUnitOfMeasurePage'>('Item Unit Of Measure', {
    name: 'ItemUnitOfMeasureForm',
    entries: [
      { field: 'unitLength', label: '箱长', ...size },
      { field: 'unitWidth', label: '箱宽', ...size },
      { field: 'unitHeight', label: '箱高', ...size },
      { field: 'unitWeight', label: '箱重', ...size },
      { field: 'daysToExpire', label: '保质期天数', ...measure },
      { field: 'csQty', label: '箱规', ...packing },
      { field: 'plQty', label: '托规', ...packing },
    ],
    defaults: measures => measures,
  });
}
