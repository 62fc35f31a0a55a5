import type { ReceiptDetail } from '@projects/warehouse/records';
import { isExactCode } from '@projects/warehouse/records/codes';
import { quantityText, type Translate } from '@projects/warehouse/records/quantities';
import { isOpen } from '@projects/warehouse/steps/receipt-lines';
import { compact, sortBy } from 'es-toolkit';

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
 * What to ask where several lines match. The likeliest has the very code that was scanned, and is open if one of them is.
 * Names that read alike are told apart by their codes, or else by what is open, and a code stands for a name that is
 * missing.
 */
export function choicesAmong(lines: readonly ReceiptDetail[], code: string, translate: Translate) {
  const [likeliest] = sortBy(lines, [({ itemCode }) => !isExactCode(itemCode, code), line => !isOpen(line)]);
  return lines.map(({ id, itemCode, itemName, openQty, csQty }) => {
    const alike = lines.filter(other => other.itemName === itemName);
    const ofItem = alike.filter(other => other.itemCode === itemCode);
    const goods = compact([(ofItem.length < alike.length || !itemName) && itemCode, itemName]).join(' ');
    return {
      value: id,
      description: ofItem.length > 1 ? `${goods}: ${quantityText(openQty, csQty, translate)}` : goods,
      selected: id === likeliest.id,
    };
  });
}
