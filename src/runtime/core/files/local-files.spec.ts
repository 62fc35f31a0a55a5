/*
 * Drives the hidden input that selectLocalFile leaves in the document, once with a choice and once
 * with a dismissal.
 */
import { TestBed } from '@angular/core/testing';
import { LocalFiles } from './local-files';

it.each([
  ['the chosen file', 'change', ['a.csv'], 'a.csv'],
  ['nothing when the choice is dismissed', 'cancel', [], undefined],
])('gives %s and tidies up', async (_, event, names, expected) => {
  const chosen = TestBed.inject(LocalFiles).selectLocalFile('csv');
  const input = document.querySelector('input')!;
  expect(input.accept).toBe('.csv');
  // An array cannot be assigned to files, so an own property shadows the accessor.
  Object.defineProperty(input, 'files', { value: names.map(name => new File([''], name)) });
  input.dispatchEvent(new Event(event));
  expect((await chosen)?.name).toBe(expected);
  await vi.waitFor(() => expect(document.querySelector('input')).toBeNull());
});
