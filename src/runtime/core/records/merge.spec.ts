/*
 * Pins down what a merge changes in its target, what it skips and what a copy still shares with
 * its original.
 */
import { deepCopy, mergeInto } from './merge';

describe('mergeInto', () => {
  it('changes one style value and keeps the rest', () => {
    const config = { styles: { handSet: { rowHeight: 65 } }, errorDuration: 5000 };
    // The undefined duration is skipped because the target already has that key, so 5000 stays.
    mergeInto(config, { styles: { handSet: { pageRowHeight: 70 } }, errorDuration: undefined });
    expect(config).toEqual({
      styles: { handSet: { rowHeight: 65, pageRowHeight: 70 } },
      errorDuration: 5000,
    });
  });

  it('merges lists by position and lets a null replace a value', () => {
    expect(
      mergeInto({ lines: [{ a: 1, b: 2 }], lot: 'L1' }, { lines: [{ a: 3 }, { a: 4 }], lot: null }),
    ).toEqual({
      lines: [{ a: 3, b: 2 }, { a: 4 }],
      lot: null,
    });
  });

  it('never lets a file change every object of the terminal', () => {
    // `JSON.parse` makes `__proto__` an own key, which an object literal would not; the check with
    // `in` then also looks through the prototype that plain objects share.
    mergeInto({}, JSON.parse('{"__proto__":{"admin":true},"constructor":{"prototype":{"admin":true}}}'));
    expect('admin' in {}).toBe(false);
  });
});

it('deepCopy shares functions and frozen records only', () => {
  const sign = () => 'x';
  const settings = Object.freeze({ lists: {} });
  const original = { sign, settings, user: { name: 'anna' } };
  const copy = deepCopy(original);
  expect(copy.sign).toBe(sign);
  expect(copy.settings).toBe(settings);
  expect(copy.user).toEqual(original.user);
  expect(copy.user).not.toBe(original.user);
});
