import type { ReceiptDetail } from '../records';

type Goods = Pick<ReceiptDetail, 'companyCode' | 'itemCode'>;

/** In which unit the operator counts which goods. He chooses it once, and types on without a look, whatever is left. */
export interface ChosenUnits<Unit> {
  chosenUnits?: Record<string, Unit>;
}

const keyOf = ({ companyCode, itemCode }: Goods) => `${companyCode} ${itemCode}`;

export const unitChosenFor = <Unit>({ chosenUnits }: ChosenUnits<Unit>, goods: Goods): Unit | undefined =>
  chosenUnits?.[keyOf(goods)];

export const keepUnit = <Unit>(p: ChosenUnits<Unit>, goods: Goods, unit: Unit): void => {
  p.chosenUnits = { ...p.chosenUnits, [keyOf(goods)]: unit };
};
