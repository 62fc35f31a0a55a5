import { PagePace } from './page-pace';

/** In ms since a key went down: when the page is through with it, its release, when that is heard, and the next key. */
it.each([
  ['a scanner that waits for a busy page', 80, 82, 82, 84, 4],
  ['a thumb on a page at rest', 5, 80, 80, 120, 115],
  ['a thumb on a busy page', 140, 80, 141, 150, 150],
  ['a finger that types while the page draws', 5, 80, 215, 170, 170],
])('%s', (_, freeAt, releasedAt, heardAt, nextAt, pause) => {
  const clock = vi.spyOn(performance, 'now');
  const pace = new PagePace();
  clock.mockReturnValue(freeAt);
  pace.note();
  clock.mockReturnValue(heardAt);
  pace.noteRelease(releasedAt);
  expect(pace.pause(0, nextAt)).toBe(pause);
});
