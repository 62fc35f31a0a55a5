export type Junction = 'AND' | 'OR';
export type ConditionOperator =
  '=' | '!=' | '>' | '<' | '>=' | '<=' | 'IN' | 'LIKE' | 'START_WITH' | 'END_WITH';

/** One condition on a field; without a value it asks nothing. */
export interface Condition {
  name: string;
  op: ConditionOperator;
  value?: any;
}

/** What a search asks: conditions and further trees, joined by `op`. */
export interface ConditionTree extends Array<Condition | ConditionTree> {
  op: Junction;
}

export const conditionTree = (op: Junction = 'AND', ...parts: (Condition | ConditionTree)[]): ConditionTree =>
  Object.assign(parts, { op });

export const isTree = (part: Condition | ConditionTree): part is ConditionTree =>
  part.op === 'AND' || part.op === 'OR';
