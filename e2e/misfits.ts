/**
 * Measures what lies on top of the screen and names all that does not fit. What has the cursor must be in sight, and
 * so must the texts that are `needed` for the work. It runs in the page, so it stands alone.
 *
 * Only Latin letters and digits are measured: which Chinese font a machine has, if any, is its own affair.
 */
export function misfits(needed: string[] = []): string[] {
  /** A longer run of letters and digits is a code, which may wrap. */
  const LONGEST_WORD = 10;
  const GLOVE = 44;
  const found = new Set<string>();
  const top = [...document.querySelectorAll('.cdk-overlay-pane:not(:empty)')].at(-1) ?? document.body;
  const isDrawn = (element: Element) =>
    element.checkVisibility({ visibilityProperty: true, contentVisibilityAuto: true }) &&
    !element.closest('.mat-icon, [inert], .cdk-visually-hidden');
  const all = (selector: string) => [...top.querySelectorAll<HTMLElement>(selector)].filter(isDrawn);
  const nameOf = (element: Element) =>
    element.getAttribute('name') ?? element.ariaLabel ?? element.textContent.trim();

  /** Reaches beyond something that hides it, and that cannot be scrolled there. */
  function isCut(box: DOMRect, element: Element | null): boolean {
    // The box of a letter is higher than its ink.
    const [slack, middle] = [box.height / 4, box.top + box.height / 2];
    for (let scrolls = false; element; element = element.parentElement) {
      const { overflowX, overflowY } = getComputedStyle(element);
      const frame = element.getBoundingClientRect();
      scrolls ||= overflowY === 'auto';
      if (overflowX !== 'visible' && (box.left < frame.left - 1 || box.right > frame.right + 1)) return true;
      if (
        overflowY !== 'visible' &&
        !scrolls &&
        (middle - slack < frame.top || middle + slack > frame.bottom)
      )
        return true;
      if (element === top) break;
    }
    return box.left < -1 || box.right > innerWidth + 1;
  }

  function isInSight(element: Element): boolean {
    const { left, right, top, bottom } = element.getBoundingClientRect();
    return [left + 4, (left + right) / 2, right - 4].every(x =>
      [top + 4, bottom - 4].every(y => {
        const hit = document.elementFromPoint(x, y);
        return element.contains(hit) || hit?.closest('scroll-panel');
      }),
    );
  }

  const words: { word: string; box: DOMRect; owner: Element }[] = [];
  const texts = document.createTreeWalker(top, NodeFilter.SHOW_TEXT);
  for (let text; (text = texts.nextNode());) {
    const owner = text.parentElement!;
    if (!isDrawn(owner)) continue;
    for (const { 0: word, index } of text.textContent!.matchAll(/\d+(\.\d+)?|[a-z]\w*/gi)) {
      const range = new Range();
      range.setStart(text, index);
      range.setEnd(text, index + word.length);
      const boxes = [...range.getClientRects()].filter(({ width }) => width);
      const isBroken = boxes.some(({ top }) => top > boxes[0].top + boxes[0].height / 2);
      if (isBroken && word.length <= LONGEST_WORD) found.add(`"${word}" is broken`);
      if (boxes.some(box => isCut(box, owner))) found.add(`"${word}" is cut`);
      words.push(...boxes.map(box => ({ word, box, owner })));
    }
  }

  // Rows pass under the head of their table and facts under others, so only neighbours are compared.
  const blockOf = (element: Element) => element.closest('tr, dl > div, header, .field-grid');
  for (const [at, one] of words.entries())
    for (const other of words.slice(at + 1, at + 20)) {
      const [a, b] = [one.box, other.box];
      const isLevel = Math.abs(a.top + a.bottom - b.top - b.bottom) < Math.min(a.height, b.height);
      const touches = a.left < b.right + 3 && b.left < a.right + 3;
      if (isLevel && touches && one.owner !== other.owner && blockOf(one.owner) === blockOf(other.owner))
        found.add(`"${one.word}" runs into "${other.word}"`);
    }

  for (const input of all('input:enabled') as HTMLInputElement[])
    if (input.scrollWidth > input.clientWidth + 1) found.add(`"${input.value}" is cut`);

  for (const button of all('button:not(.mat-calendar *)')) {
    const box = button.getBoundingClientRect();
    if (isCut(box, button.parentElement)) found.add(`button "${nameOf(button)}" is cut`);
    if (Math.min(box.width, box.height) < GLOVE - 0.5) found.add(`button "${nameOf(button)}" is too small`);
  }

  // What has opened something leaves the stage to that.
  const waiting = all(':focus:not([aria-expanded=true])').map(
    element => element.closest('entry-field') ?? element,
  );
  for (const element of [...waiting, ...all('.form-actions')])
    if (!isInSight(element)) found.add(`"${nameOf(element)}" is out of sight`);
  const values = all('dl > div, td, .locked').filter(isInSight);
  for (const text of needed)
    if (!values.some(({ textContent }) => textContent.includes(text))) found.add(`"${text}" is out of sight`);
  return [...found];
}
