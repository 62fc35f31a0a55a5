import type { ReceiptDetail } from '../records';
import type { UnitCode } from '../records/quantities';

type Goods = Pick<ReceiptDetail, 'companyCode' | 'itemCode'>;

/** In which unit the operator counts which goods. He chooses it once, and types on without a look, whatever is left. */
export interface ChosenUnits {
  chosenUnits?: Record<string, UnitCode | undefined>;
}

const keyOf = ({ companyCode, itemCode }: Goods) => `${companyCode} ${itemCode}`;

export const unitChosenFor = ({ chosenUnits }: ChosenUnits, goods: Goods): UnitCode | undefined =>
  chosenUnits?.[keyOf(goods)];

export const keepUnit = (p: ChosenUnits, goods: Goods, unit?: UnitCode): void => {
  p.chosenUnits = { ...p.chosenUnits, [keyOf(goods)]: unit };
};
