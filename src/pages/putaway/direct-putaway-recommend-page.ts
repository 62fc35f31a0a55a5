import { Component } from '@angular/core';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
import { isExactCode } from '@projects/warehouse/records/codes';
import { FlowPage, formPage, GeneratedPage, PAGE_FRAME, PageFrame, type PageView } from '../family';

type Name = 'VelkorNextHandset.KVR.page:DirectPutawayRecommendPage';

/** The operator confirms or changes place and quantity of a container. */
const putaway = formPage<Name>('Direct Putaway', {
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
      locked: ({ locationCode }) => locationCode,
    },
    { field: 'quantity', label: 'Quantity', kind: 'number', required: true },
    { field: 'uomName', label: 'Unit', options: 'uomList', marked: ({ uomName }) => uomName, required: true },
    // Where the recommended place is locked, the operator scans the shelf here.
    {
      field: 'locationCode',
      label: 'Location',
      names: 'place',
      expects: (code, { locationCode }) => isExactCode(locationCode, code),
      required: true,
      noPaste: true,
    },
    { field: 'attribute1', label: 'Commodity Code', span: 12, locked: true },
  ],
});

/** What has just come in stays at the dock. Nothing is booked here: he only takes note of where it shall go. */
const received = formPage<Name>('Received, not put away', {
  name: 'ReceivedContainerForm',
  onlyTells: true,
  entries: [
    { field: 'LPN', label: 'LPN', span: 12, locked: true },
    { field: 'itemName', label: 'Item name', span: 12, locked: true },
    { field: 'quantity', label: 'Quantity', kind: 'number', locked: true },
    { field: 'uomName', label: 'Unit', options: 'uomList', locked: true },
    { field: 'locationCode', label: 'Recommended location', span: 12, locked: true },
  ],
});

/** Shows a container and the place recommended for it. */
@FlowPage('VelkorNextHandset', 'DirectPutawayRecommendPage')
@Component({ selector: 'direct-putaway-recommend-page', imports: [PageFrame], template: PAGE_FRAME })
export class DirectPutawayRecommendPage extends GeneratedPage {
  get view(): PageView {
    const { recommendedLocationList }: Partial<PageContracts[Name]['body']> = this.body;
    return recommendedLocationList ? received : putaway;
  }
}
