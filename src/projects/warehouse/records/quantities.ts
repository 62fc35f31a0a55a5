/** Eaches in one case and in one pallet; 0, empty or absent: the item has no such unit. */
export interface PackSizes {
  csQty?: number | string | null;
  plQty?: number | string | null;
}

export type UnitCode = 'EA' | 'CS' | 'PL';

export type Translate = (key: string) => string;

/** What the floor calls the units, in every language. */
export const unitNames: Record<UnitCode, string> = { EA: '个', CS: '箱', PL: '托' };

/** A figure as servers send it. */
type Given = number | string | null | undefined;

/** None is 0, however the server says so. */
export const sizeOf = (size: Given) => Number(size) || 0;

/** Any amount above nothing: goods that are weighed come in fractions, and less than this is rounded away. */
export const LEAST_QUANTITY = 1e-6;

/** Takes the noise of binary fractions out of a quantity: 0.1 x 3 is 0.3. */
export const roundQuantity = (quantity: number) => Math.round(quantity * 1e6) / 1e6;

/** Whatever is confirmed is more than nothing, and no more than is open. */
export const isBookable = (quantity: number, open: number): boolean => quantity > 0 && quantity <= open;

/** The eaches in a container counted in units of `uom` eaches; one without `uom` is counted in eaches. */
export function eachesIn({ quantity, uom }: { quantity?: number | null; uom?: number | null }): number {
  return roundQuantity((quantity ?? 0) * (uom ?? 1));
}

/** How many whole packs of `size` are in a quantity, and the eaches that remain. Exact in millionths. */
export function divide(quantity: number, size: Given): [packs: number, rest: number] {
  const [eaches, perPack] = [quantity, sizeOf(size)].map(count => Math.round(count * 1e6));
  const rest = perPack > 0 ? eaches % perPack : eaches;
  return [(eaches - rest) / perPack || 0, rest / 1e6];
}

/** The same where a quantity is nothing but packs; undefined where an each is loose, or there is no such pack. */
export function wholePacks(quantity: number, size: Given): number | undefined {
  const [packs, rest] = divide(quantity, size);
  return sizeOf(size) > 0 && rest === 0 ? packs : undefined;
}

/** How many packs of `size` a quantity takes, of which the last may be a part. */
export function packsFor(quantity: number, size: Given): number {
  const [packs, rest] = divide(quantity, size);
  return packs + Number(rest > 0);
}

/** How the operator reads eaches: whole cases, and what is loose beside them. 2Case 5Each. */
export function quantityText(quantity: Given, csQty: Given, translate: Translate): string {
  // What nobody knows is not 0.
  if (quantity == null) return '';
  const [cases, eaches] = divide(Number(quantity), csQty);
  const loose = eaches + translate('Each');
  if (!cases) return loose;
  return cases + translate('Case') + (eaches ? ` ${loose}` : '');
}

/** The same where number and unit stand apart, so that there can be but one of each: 25 and "Each". */
export function inOneUnit(quantity: Given, csQty: Given): { number: number | string; word: 'Case' | 'Each' } {
  const [cases, eaches] = divide(Number(quantity ?? 0), csQty);
  if (cases && !eaches) return { number: cases, word: 'Case' };
  return { number: quantity == null ? '' : roundQuantity(Number(quantity)), word: 'Each' };
}

/** The packs of an item that are no larger than a unit. */
export const packsUpTo = (unit: UnitCode | undefined, { csQty, plQty }: PackSizes): PackSizes =>
  unit === 'EA' ? {} : unit === 'CS' ? { csQty } : { csQty, plQty };

export interface ConvertedQuantity {
  convertedQty: number;
  uomName: UnitCode;
  uomNameDesc: string;
}

/** Eaches in the largest unit that holds them without a rest. */
export function getConvertedQty(
  { quantity, csQty, plQty }: { quantity: number } & PackSizes,
  translate: Translate,
): ConvertedQuantity {
  const [pallets, cases] = [plQty, csQty].map(size => wholePacks(quantity, size));
  if (pallets !== undefined) {
    const [casesPerPallet] = divide(sizeOf(plQty), csQty);
    const holds = sizeOf(csQty) ? casesPerPallet + translate('CS') : plQty + translate('PL');
    return { convertedQty: pallets, uomName: 'PL', uomNameDesc: `${translate('PL')}(${holds})` };
  }
  if (cases !== undefined) return { convertedQty: cases, uomName: 'CS', uomNameDesc: 'CS' };
  return { convertedQty: quantity, uomName: 'EA', uomNameDesc: 'EA' };
}

/** The way back: a quantity in the unit chosen on a page, in eaches. */
export function getEachQty({
  quantity,
  uomName,
  csQty,
  plQty,
}: { quantity: number; uomName?: string | null } & PackSizes): number {
  if (uomName === 'PL') return roundQuantity(quantity * sizeOf(plQty));
  if (uomName === 'CS') return roundQuantity(quantity * sizeOf(csQty));
  return quantity;
}

export interface PutawayUomOption {
  qty: number;
  name: string;
  value: UnitCode;
}

/** The units in which a container can be put away. */
export function putawayUnits({ csQty, plQty }: PackSizes): PutawayUomOption[] {
  const sizes: [UnitCode, number][] = [
    ['EA', 1],
    ['CS', sizeOf(csQty)],
    ['PL', sizeOf(plQty)],
  ];
  return sizes.filter(([, qty]) => qty).map(([value, qty]) => ({ qty, name: unitNames[value], value }));
}
