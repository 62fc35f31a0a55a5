import type { PartialPickChoice, PickingTaskDetail, QuantityTexts } from '../../warehouse/records';
import { divide, eachesIn, type Translate } from '../../warehouse/records/quantities';

/** A detail, or a group of them. */
type Counted = Pick<PickingTaskDetail, 'fromQty' | 'totalQty' | 'plQty' | 'csQty' | 'mpQty'>;

/** A quantity in the largest packs that fit, 2PL5CS3EA, and what each of those holds: PL(10CS), CS(10EA), nothing. */
function breakDown(quantity: number, { plQty, csQty, mpQty }: Counted, translate: Translate) {
  const [pallets, offPallets] = divide(quantity, plQty);
  const [cases, offCases] = divide(offPallets, csQty);
  const [middlePacks, eaches] = divide(offCases, mpQty);
  const packs = [
    { count: pallets, unit: 'PL', holds: csQty && `${divide(plQty ?? 0, csQty)[0]}${translate('CS')}` },
    { count: cases, unit: 'CS', holds: `${csQty}${translate('EA')}` },
    { count: middlePacks, unit: 'MP', holds: `${mpQty}${translate('EA')}` },
    { count: eaches, unit: 'EA' },
  ].filter(({ count }) => count > 0);
  return {
    text: packs.map(({ count, unit }) => count + translate(unit)).join(''),
    units: packs.map(({ unit, holds }) => (holds ? `${translate(unit)}(${holds})` : '')),
  };
}

/** `joint` stands between the units of the open quantity. */
export function quantityTexts(counted: Counted, translate: Translate, joint = ' '): QuantityTexts {
  const open = breakDown(counted.fromQty, counted, translate);
  const total = counted.totalQty === counted.fromQty ? open : breakDown(counted.totalQty, counted, translate);
  return {
    convertedFromQty: open.text,
    convertedUnit: open.units.join(joint),
    convertedTotalQty: total.text,
    convertedTotalUnit: total.units.join(' '),
  };
}

/** Whole pallets and a rest: the two are not fetched with the same truck. */
export const isPickedInParts = ({ totalQty, plQty }: Counted): boolean =>
  divide(totalQty, plQty).every(count => count > 0);

export const ALL_OF_IT: PartialPickChoice = { partialQuantity: 0, partialFlag: false };

export interface PickOption {
  description: string;
  /** Eaches; 0 stands for all of them. */
  value: number;
}

/** The parts in which the open quantity can be picked: two at most, and then also both together. */
export function pickOptions({ fromQty, plQty, csQty }: Counted, translate: Translate): PickOption[] {
  const option = (count: number, unit: string, size: number) => ({
    description: count + translate(unit),
    value: eachesIn({ quantity: count, uom: size }),
  });
  const [pallets, offPallets] = divide(fromQty, fromQty > plQty! ? plQty : 0);
  const [cases, eaches] = divide(offPallets, csQty);
  const rest =
    pallets && cases && eaches
      ? [option(offPallets, 'EA', 1)]
      : [option(cases, 'CS', csQty!), option(eaches, 'EA', 1)];
  const parts = [option(pallets, 'PL', plQty!), ...rest].filter(({ value }) => value);

  const all = `${parts.map(({ description }) => description).join(' ')}(${translate('All')})`;
  return parts.length > 1 ? [...parts, { description: all, value: 0 }] : parts;
}
