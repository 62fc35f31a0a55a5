import { isExactCode } from '@projects/warehouse/records/codes';
import type { ScanEntry } from '../../family/scan-form';

export interface PickValues {
  locationCode: string;
  /** In the unit that is shown. */
  quantity: number;
}

/** A location is scanned where it stands, so none comes from the clipboard. */
export const pickEntries = (location?: string): ScanEntry<PickValues>[] => [
  {
    field: 'locationCode',
    label: 'Location',
    names: 'place',
    expects: code => isExactCode(location, code),
    required: true,
    noPaste: true,
  },
  { field: 'quantity', label: 'Quantity', kind: 'number', required: true },
];

export interface TransitValues {
  fromTransitLoc: string;
}

export const transitEntries: ScanEntry<TransitValues>[] = [
  { field: 'fromTransitLoc', label: 'Transitive location', names: 'place', required: true, noPaste: true },
];
