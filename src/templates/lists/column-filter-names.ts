import type { ConditionOperator } from '@core/conditions/condition-tree';
import type { ConditionFieldKey } from '@core/holders/condition-holder';
import type { Column } from './list-table-def';

export const filterOperator = ({ filter }: Column): ConditionOperator => (filter === 'text' ? 'LIKE' : '=');

export const filterKey = (column: Column): ConditionFieldKey =>
  `_${filterOperator(column)}/${column.field}#0`;

/** Under this name the store keeps the form of a column's filter. */
export const filterTemplateName = (nodePath: string, { field }: Column): string =>
  `${nodePath}/ColumnFilterOn${field}`;
