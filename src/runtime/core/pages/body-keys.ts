import { isSafeKey } from '../records/merge';

/**
 * Makes the keys of a body members of the page or pagelet that was handed it, where templates look them up. A
 * key that bears the name of one of its own members must not break it; only the `settable` ones are meant to
 * be replaced. What templates have no use for is `#private` in a popover or sheet, and hides no key.
 */
export function bodyKeysOf(owner: object, settable: readonly string[]): (body: object) => void {
  const taken = new Set(settable);
  return body => {
    for (const [key, value] of Object.entries(body)) {
      if (!isSafeKey(key) || (key in owner && !taken.has(key))) continue;
      taken.add(key);
      (owner as Record<string, unknown>)[key] = value;
    }
  };
}
