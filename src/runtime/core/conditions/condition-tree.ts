export type Junction = 'AND' | 'OR';
export type ConditionOperator =
  '=' | '!=' | '>' | '<' | '>=' | '<=' | 'IN' | 'LIKE' | 'START_WITH' | 'END_WITH';

/** One condition on a field; without a value it asks nothing. */
export interface Condition {
  name: string;
  op: ConditionOperator;
  value?: unknown;
}

/** What a search asks: conditions and further trees, joined by `op`. */
export interface ConditionTree extends Array<Condition | ConditionTree> {
  op: Junction;
}

export const conditionTree = (op: Junction = 'AND', ...parts: (Condition | ConditionTree)[]): ConditionTree =>
  Object.assign(parts, { op });

/** A tree as the warehouse server's queries take it; one that asks nothing has no entries. */
export interface ServerCondition {
  op?: Junction;
  list?: (Condition | ServerCondition)[];
}

/** From the name of a point cut, a place in the text of a query, to the condition that fills it. */
export type PointCutConditions = Record<string, ServerCondition>;
