import {
  conditionTree,
  type ConditionOperator,
  type ConditionTree,
  type Junction,
} from '../conditions/condition-tree';
import { ValueHolder } from './value-holder';

/** The place of one condition in a tree, written as a field name: `_OR/#1_LIKE/itemName#0`. */
export type ConditionFieldKey = string;

/** One step of such a name: operator, field (none for a nested tree) and index. Operators may hold a "_" too. */
const steps = /_([^/#]+)\/([^#]*)#(\d+)/g;

export const readKey = (key: ConditionFieldKey) =>
  Array.from(key.matchAll(steps), ([, op, field, index]) => ({ op, field, index: Number(index) }));

/** The holder of search inputs: declaring the inputs builds the tree, typing into one sets its condition. */
export class ConditionHolder extends ValueHolder<ConditionTree> {
  initFields(names: readonly ConditionFieldKey[]): void {
    for (const name of names) {
      let tree: ConditionTree | undefined = this.$value;
      for (const { op, field, index } of readKey(name)) tree = tree && this.initField(field, index, tree, op);
      this.defineField(
        name,
        () => this.readField(name),
        value => this.writeField(name, value),
      );
    }
  }

  /** Puts one step of a name into the tree; answers the nested tree to go on in, or nothing for a condition. */
  initField(field: string, index: number, tree: ConditionTree, op: string): ConditionTree | undefined {
    if (field) {
      tree[index] = { name: field, op: op as ConditionOperator };
      return undefined;
    }
    return (tree[index] ??= conditionTree(op as Junction)) as ConditionTree;
  }

  getFieldAccessor(name: ConditionFieldKey): string {
    return [...readKey(name).map(step => step.index), 'value'].join('.');
  }

  /** Clears the values of the given inputs, or of all; the conditions stay. */
  override reset(names: readonly ConditionFieldKey[] = []): void {
    for (const name of names.length ? names : this.fields) this[name] = null;
  }
}
