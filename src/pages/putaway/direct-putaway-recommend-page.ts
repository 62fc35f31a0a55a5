import { Component } from '@angular/core';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame } from '../family';

type Body = PageContracts['VelkorNextHandset.KVR.page:DirectPutawayRecommendPage']['body'];

const isOnlyShown = ({ recommendedLocationList }: Body) => !!recommendedLocationList;

/** Shows a container and the place recommended for it; the operator confirms or changes place and quantity. */
@FlowPage('VelkorNextHandset', 'DirectPutawayRecommendPage')
@Component({ selector: 'direct-putaway-recommend-page', imports: [PageFrame], template: PAGE_FRAME })
export class DirectPutawayRecommendPage extends GeneratedPage {
  readonly view = formPage<'VelkorNextHandset.KVR.page:DirectPutawayRecommendPage'>('Direct Putaway', {
    name: 'DirectPutawayForm',
    focusField: 'locationCode',
    figure: ['quantity', 'uomName'],
    complaintOrder: ['locationCode', 'quantity', 'uomName'],
    fields: ['quantity', 'LPN', 'lot', 'uomName', 'itemName', 'locationCode', 'companyCode', 'attribute1'],
    entries: [
      { field: 'LPN', label: 'LPN', names: 'pallet', span: 8, required: true, locked: true },
      { field: 'companyCode', label: 'Company', span: 4, required: true, locked: true },
      { field: 'itemName', label: 'Item name', span: 8, required: true, locked: true },
      { field: 'lot', label: 'Lot', span: 4, required: true, locked: true },
      {
        field: 'locationCode',
        label: 'Location',
        names: 'place',
        required: true,
        locked: body => !!body.locationCode || isOnlyShown(body),
      },
      { field: 'quantity', label: 'Quantity', kind: 'number', required: true, locked: isOnlyShown },
      {
        field: 'uomName',
        label: 'Unit',
        options: 'uomList',
        marked: ({ uomName }) => uomName,
        required: true,
        locked: isOnlyShown,
      },
      // Where the recommended place is locked, the operator scans the shelf here.
      {
        field: 'locationCode',
        label: 'Location',
        names: 'place',
        expects: (code, { locationCode }) => code === locationCode,
        required: true,
        noPaste: true,
        shown: body => !isOnlyShown(body),
      },
      { field: 'attribute1', label: 'Commodity Code', span: 12, locked: true },
    ],
  });
}
