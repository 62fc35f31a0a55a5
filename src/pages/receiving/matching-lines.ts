/**
 * The lines that a typed or scanned item code may stand for. Part of a code is enough, and it may be a
 * pattern; but the very code on the goods always counts, whatever signs it holds.
 */
export function matchingLines<Line extends { itemCode: string }>(
  lines: readonly Line[],
  code: string,
): Line[] {
  const pattern = patternOf(code);
  return lines.filter(({ itemCode }) => itemCode.includes(code) || pattern?.test(itemCode));
}

function patternOf(code: string): RegExp | undefined {
  try {
    return new RegExp(code);
  } catch {
    return undefined;
  }
}
