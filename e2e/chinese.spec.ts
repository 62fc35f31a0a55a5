/*
 * Compares the Chinese translations, keyed by their English texts, with the texts that
 * `shownTexts` collects. What has no translation must be on one of the two lists of exceptions,
 * and a translation must keep the placeholders of its key. Both checks expect an empty list, so a
 * failure prints the offending entries themselves.
 */
import { readFileSync } from 'node:fs';
import { shownTexts, type Shown } from './shown-texts';
import { expect, test } from './test';

/**
 * The path is relative, so the tests have to be started from the folder that holds `src`.
 */
const chinese: Record<string, string> = JSON.parse(readFileSync('src/assets/i18n/zh.json', 'utf8'));

/** They only look like words for the operator. */
const neverShown = [
  ...[
    'Arrow',
    'Authorization',
    'Backward',
    'Date',
    'Enter',
    'Escape',
    'Forward',
    'Leave',
    'Post',
    'Runtime',
    'Toast',
  ],
  ...['Messaging', 'Not exist', 'Widget'],
  ...'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' '),
  'Empty callback is not allowed.',
  'The pass ends here',
];

/** These captions read the same in every language. Why something does not work is always said in the operator's own. */
const captions = [
  ...['True', 'False'],
  'Cart Code',
  'Cart QuickFind',
  'Company code',
  'Location inventory condition',
  'Pick By Cart',
  'Putaway by Cart',
  'Putaway QuickFind',
  'Replenishment Putaway Task',
  'Task Execution Verification',
  'Task List',
  'To Zone',
];

test('a Chinese operator reads Chinese', () => {
  const known = new Set([...Object.keys(chinese), ...neverShown]);
  // A caption is excused only where it is no failure: "Task List" passes as a title, but is
  // reported as the text of a failure unless it is translated.
  const isRead = ({ text, isFailure }: Shown) => known.has(text) || (!isFailure && captions.includes(text));
  expect(shownTexts().filter(shown => !isRead(shown))).toEqual([]);
});

test('a Chinese text leaves out none of the values that the English one names', () => {
  // "{{qty}} of {{item}}" gives `qty` and `item`.
  const gaps = (text: string) => [...text.matchAll(/\{\{(\w+)\}\}/g)].map(([, name]) => name);
  // Looks one way only: the order may differ, and a name that only the Chinese text has is not
  // reported.
  const incomplete = Object.entries(chinese).filter(([key, text]) =>
    gaps(key).some(gap => !gaps(text).includes(gap)),
  );
  expect(incomplete).toEqual([]);
});

test('a company without picking tasks is told in the words that the operators know', () => {
  expect(chinese['There is no picking task of the picked company.']).toBe('选中货主没有可执行的拣货任务.');
});
