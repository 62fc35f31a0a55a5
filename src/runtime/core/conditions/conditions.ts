import { Injectable } from '@angular/core';
import { escapeRegExp } from 'es-toolkit/string';
import { ConditionHolder, type ConditionFieldKey } from '../holders/condition-holder';
import {
  conditionTree,
  type Condition,
  type ConditionTree,
  type Junction,
  type PointCutConditions,
  type ServerCondition,
} from './condition-tree';
import type { Selector } from './selector-matcher';

const operatorMap = {
  AND: '$and',
  OR: '$or',
  '!=': '$ne',
  '>': '$gt',
  '<': '$lt',
  '>=': '$gte',
  '<=': '$lte',
  IN: '$in',
} as const;

/** The three operators that look for a part of a text, with what they put around it in a pattern. */
const patterns: Partial<Record<Condition['op'], (text: string) => string>> = {
  LIKE: text => text,
  START_WITH: text => `^${text}`,
  END_WITH: text => `${text}$`,
};

const isEmpty = (record: object): boolean => Object.keys(record).length === 0;

/** An input left or made empty asks nothing. */
const asks = ({ value }: Condition): boolean =>
  value != null && value !== '' && !(Array.isArray(value) && !value.length);

/** A list may be typed as "A,B". */
const listed = (value: unknown): unknown =>
  typeof value === 'string' ? value.split(',') : typeof value === 'number' ? [value] : value;

/** Converts a tree from its leaves up; what asks nothing falls away, at last the tree itself. */
function convert<Leaf, Tree>(
  tree: ConditionTree,
  leaf: (condition: Condition) => Leaf | undefined,
  join: (op: Junction, parts: (Leaf | Tree)[]) => Tree,
): Tree | undefined {
  const parts = tree.flatMap(part => {
    const converted = Array.isArray(part) ? convert(part, leaf, join) : leaf(part);
    return converted === undefined ? [] : [converted];
  });
  return tree.op && parts.length ? join(tree.op, parts) : undefined;
}

function toSelector(tree: ConditionTree, pattern: (text: string) => unknown): Selector {
  const leaf = (condition: Condition): Selector | undefined => {
    const { name, op, value } = condition;
    // Whoever wants a field that is not empty asks something.
    if (!asks(condition) && !(op === '!=' && value === '')) return undefined;
    const around = patterns[op];
    if (around) {
      return typeof value === 'string'
        ? { [name]: { $regex: pattern(around(escapeRegExp(value))) } }
        : undefined;
    }
    if (op === '=') return { [name]: value };
    const operand = op === 'IN' ? listed(value) : value instanceof Date ? value.getTime() : value;
    return { [name]: { [operatorMap[op as keyof typeof operatorMap]]: operand } };
  };
  return convert(tree, leaf, (op, parts: Selector[]) => ({ [operatorMap[op]]: parts })) ?? {};
}

const withoutEmpty = (conditions: PointCutConditions): PointCutConditions =>
  Object.fromEntries(Object.entries(conditions).filter(([, condition]) => !isEmpty(condition)));

/** What searches, filters and fixed queries ask, in the forms that the server and the lists understand. */
@Injectable({ providedIn: 'root' })
export class Conditions {
  readonly operatorMap = operatorMap;

  initHolder({ op, fields }: { op?: Junction; fields?: ConditionFieldKey[] } = {}): ConditionHolder {
    const holder = new ConditionHolder(conditionTree(op));
    if (fields) holder.fields = fields;
    return holder;
  }

  /** For the queries of the warehouse server. */
  prepareCondition(tree: ConditionTree): ServerCondition {
    // Copies: the tree is a holder's own, and changes with every key.
    const leaf = (condition: Condition): Condition | undefined => {
      const { name, op, value } = condition;
      if (!asks(condition)) return undefined;
      if (op === 'IN') return { name, value: listed(value), op };
      if (op !== 'LIKE') return { ...condition };
      return typeof value === 'string' ? { name, value: `%${value}%`, op } : undefined;
    };
    return convert(tree, leaf, (op, list): ServerCondition => ({ op, list })) ?? {};
  }

  /** For back ends that take a selector as JSON text. */
  prepareQuickFindCondition(tree: ConditionTree): Selector {
    return toSelector(tree, text => text);
  }

  /** For rows in memory. */
  prepareLocalQueryCondition(tree: ConditionTree): Selector {
    return toSelector(tree, text => new RegExp(text));
  }

  /** One condition that asks all that these ask. */
  allOf(conditions: ServerCondition[]): ServerCondition {
    return { op: 'AND', list: conditions.flatMap(part => (part.op === 'AND' ? part.list! : [part])) };
  }

  /**
   * Joins the conditions that the operator picked with those that hold for each of them (`readonlyMerged`)
   * and with the fixed ones of other point cuts.
   */
  mergeConditions(
    readonlyMerged: PointCutConditions,
    readonly: PointCutConditions,
    picked: PointCutConditions,
  ): PointCutConditions {
    const [everywhere, fixed, chosen] = [readonlyMerged, readonly, picked].map(withoutEmpty);
    if (isEmpty(chosen)) return fixed;
    const joined = (condition: ServerCondition): ServerCondition =>
      this.allOf([...Object.values(everywhere), condition]);
    const merged = isEmpty(everywhere)
      ? chosen
      : Object.fromEntries(Object.entries(chosen).map(([name, condition]) => [name, joined(condition)]));
    return { ...merged, ...fixed };
  }
}
