/**
 * The lines that a typed or scanned item code may stand for. Part of a code is enough, and it may be a
 * pattern; but the very code on the goods always counts, whatever signs it holds. A server may send a code as a
 * number, or a line without one.
 */
export function matchingLines<Line extends { itemCode?: string | number | null }>(
  lines: readonly Line[],
  code: string,
): Line[] {
  const pattern = patternOf(code);
  return lines.filter(({ itemCode }) => {
    const text = String(itemCode ?? '');
    return text.includes(code) || pattern?.test(text);
  });
}

function patternOf(code: string): RegExp | undefined {
  try {
    return new RegExp(code);
  } catch {
    return undefined;
  }
}
