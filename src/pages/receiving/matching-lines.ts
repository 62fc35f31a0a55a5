import type { ReceiptDetail } from '@projects/warehouse/records';
import { compact } from 'es-toolkit';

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

/**
 * What to ask where several lines match. The one whose very code was scanned is the likeliest. Names that read alike
 * are told apart by their codes, and a code stands for a name that is missing.
 */
export const choicesAmong = (lines: readonly ReceiptDetail[], code: string) =>
  lines.map(({ id, itemCode, itemName }) => {
    const isAlike = lines.some(other => other.itemName === itemName && other.itemCode !== itemCode);
    return {
      value: id,
      description: compact([(isAlike || !itemName) && itemCode, itemName]).join(' '),
      selected: String(itemCode) === code,
    };
  });
