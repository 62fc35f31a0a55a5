/*
 * Turns fields of a task detail, or of a group, into captioned facts for a scan screen. factsOf
 * takes label and look from one table, and totalFact and openFact spread the same captions, so a
 * label is changed in one place. Quantities can come straight from the record through factsOf, or
 * from a DisplayUnit, which brings number and unit together.
 */
import type { PickingTaskDetail } from '@projects/warehouse/records';
import type { Fact } from '../../family/scan-form';
import type { DisplayUnit } from './display-unit';

/** The captions of what a detail, or a group of them, has to tell. */
const captions = {
  referenceCode: { label: 'Shipment code' },
  trailerPlate: { label: 'Trailer plate' },
  dock: { label: 'Dock' },
  loadId: { label: 'Load id' },
  shipTo: { label: 'Ship to' },
  shipToAddress1: { label: 'Address', wide: true },
  id: { label: 'Internal task id' },
  itemCode: { label: 'Item code', look: 'item' },
  lot: { label: 'Lot' },
  itemName: { label: 'Item name', look: 'item', wide: true },
  attribute1: { label: 'Commodity Code', wide: true },
  convertedTotalQty: { label: 'Total quantity' },
  convertedTotalUnit: { label: 'Unit' },
  convertedFromQty: { label: 'From quantity', look: 'amount' },
  convertedUnit: { label: 'Unit' },
} satisfies Partial<Record<keyof PickingTaskDetail, Omit<Fact, 'value'>>>;

/**
 * Facts come out in the order of the arguments. A field that the task lacks still gives a fact,
 * with an undefined value.
 */
export const factsOf = (task: Partial<PickingTaskDetail>, ...fields: (keyof typeof captions)[]): Fact[] =>
  fields.map(field => ({ ...captions[field], value: task[field] }));

/** Whose goods these are. */
export const shipmentFacts = (detail: PickingTaskDetail): Fact[] =>
  factsOf(detail, 'referenceCode', 'trailerPlate', 'loadId', 'shipTo', 'shipToAddress1', 'id');

export const locationFact = (value?: string): Fact => ({
  label: 'Location',
  value,
  look: 'place',
  required: true,
});

/**
 * Number and unit are read from the same DisplayUnit: 48 eaches at 12 to a case are 4 with the
 * unit Case.
 */
export const totalFact = ({ convertedTotalQty, convertedUnit }: DisplayUnit): Fact => ({
  ...captions.convertedTotalQty,
  value: convertedTotalQty,
  unit: convertedUnit,
});

export const openFact = ({ convertedQty, convertedUnit }: DisplayUnit): Fact => ({
  ...captions.convertedFromQty,
  value: convertedQty,
  unit: convertedUnit,
});
