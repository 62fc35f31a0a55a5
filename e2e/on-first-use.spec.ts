/*
 * Looks through the scripts of the build for texts that mark the heavy parts, first in the whole
 * folder and then among those that the opened page has fetched.
 */
import { readFileSync, readdirSync } from 'node:fs';
import { expect, test } from './workbench';

const built = 'dist/workbench';

/** A text that only the code of each holds. */
const heavy = {
  chart: 'beforeDatasetsDraw',
  palettes: 'YlGn9',
  editor: 'cm-content',
  camera: 'widget-camera',
  'pagelet dialog': 'pagelet-component-dialog',
  'dynamic form': 'dynamic-form-component-dialog',
  'dynamic list': 'dynamic-rows',
};

const foundIn = (files: string[]): string[] => {
  const code = files
    .filter(file => file.endsWith('.js'))
    .map(file => readFileSync(`${built}/${file}`, 'utf8'));
  return Object.entries(heavy).flatMap(([name, mark]) =>
    code.some(text => text.includes(mark)) ? name : [],
  );
};

test('the sign-in waits for nothing that is rarely used', async ({ workbench }) => {
  const loaded = await workbench.run(() => performance.getEntriesByType('resource').map(({ name }) => name));
  const files = readdirSync(built);
  // All marks must turn up in the whole build first. One that has gone out of date would otherwise
  // let the next check pass with nothing to find.
  expect(foundIn(files)).toEqual(Object.keys(heavy));
  expect(foundIn(files.filter(file => loaded.some(address => address.endsWith(file))))).toEqual([]);
});
