import { inject, type Type } from '@angular/core';

/** The public members of all groups; `Pick` leaves the private ones behind, whose names may be equal. */
type MembersOf<Groups> = Groups extends [Type<infer Group>, ...infer Others]
  ? Pick<Group, keyof Group> & MembersOf<Others>
  : unknown;

const methodsOf = (group: Type<object>) =>
  Object.getOwnPropertyNames(group.prototype).filter(name => name !== 'constructor');

/** Makes every method, accessor and field of `lender` one of `front`. */
export function lendMembers(front: object, lender: object, group = lender.constructor as Type<object>): void {
  const owner = lender as Record<string, unknown>;
  for (const name of new Set([...methodsOf(group), ...Object.keys(owner)])) {
    if (name in front) throw new Error(`${group.name} lends "${name}", which another group lends already`);
    const get = () => (typeof owner[name] === 'function' ? owner[name].bind(owner) : owner[name]);
    const set = (value: unknown) => (owner[name] = value);
    Object.defineProperty(front, name, { get, set, configurable: true });
  }
}

/**
 * A class whose instances lend every method, accessor and field of the given services. What a service keeps
 * to itself has a name with "#". Two services that lend the same name are a mistake and throw.
 */
export function withMembersOf<Groups extends Type<object>[]>(...groups: Groups): Type<MembersOf<Groups>> {
  class Front {
    constructor() {
      for (const group of groups) lendMembers(this, inject(group), group);
    }
  }
  return Front as unknown as Type<MembersOf<Groups>>;
}
