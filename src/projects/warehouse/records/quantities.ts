/** Eaches in one case and in one pallet; 0, empty or absent: the item has no such unit. */
export interface PackSizes {
  csQty?: number | string | null;
  plQty?: number | string | null;
}

export type UnitCode = 'EA' | 'CS' | 'PL';

export type Translate = (key: string) => string;

/** What the floor calls the units, in every language. */
export const unitNames: Record<UnitCode, string> = { EA: '个', CS: '箱', PL: '托' };

/** None is 0, however the server says so. */
export const sizeOf = (size: number | string | null | undefined) => Number(size) || 0;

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

/**
 * A quantity as lists show it: whole cases where there is at least one, else eaches. `word` is the
 * translation key of the unit.
 */
export function inCases(
  quantity: number | string | null | undefined,
  csQty: number | string | null | undefined,
): { number: number | string; word: 'Case' | 'Each' } {
  const size = sizeOf(csQty);
  if (!size) return { number: quantity ?? '', word: 'Each' };
  const cases = Math.floor(Number(quantity ?? 0) / size);
  return cases
    ? { number: cases, word: 'Case' }
    : { number: Math.floor(Number(quantity ?? 0)), word: 'Each' };
}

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
  const [perCase, perPallet] = [sizeOf(csQty), sizeOf(plQty)];
  if (perPallet && quantity % perPallet === 0) {
    const holds = perCase
      ? `${Math.floor(perPallet / perCase)}${translate('CS')}`
      : `${perPallet}${translate('PL')}`;
    return {
      convertedQty: quantity / perPallet,
      uomName: 'PL',
      uomNameDesc: `${translate('PL')}(${holds})`,
    };
  }
  if (perCase && quantity % perCase === 0)
    return { convertedQty: quantity / perCase, uomName: 'CS', uomNameDesc: 'CS' };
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
