/*
 * Renders container labels from the real label file and compares the printer text, then checks
 * which label texts make up a print job. A single expected label, built from shared default facts,
 * is the yardstick: some cases patch it with replacements, others only look for single fields in
 * the output.
 */
import { compileTextTemplate } from '@core/expressions/text-template';
import { readFileSync } from 'node:fs';
import { checkInLabel, labelsToPrint, renderContainerLabel, reprintLabel } from './container-label';

/**
 * The path is resolved against the working directory, so the tests must start at the project root.
 */
const template = compileTextTemplate(readFileSync('src/assets/files/receiving-container.ejs', 'utf8'));
const english = (key: string) => key;

const line = { receiptCode: 'R1', itemCode: 'A12', itemName: 'Green tea', csQty: 12 };

/**
 * Overrides are spread last, so an explicit `lot: undefined` clears the default lot.
 */
function checkedIn({ receiptDetail = {}, receiptContainer = {}, LPN = 'LPN0001' }) {
  const label = {
    receiptDetail: { ...line, ...receiptDetail },
    receiptContainer: { order: 1, lot: 'L1', quantity: 1, uom: 50, ...receiptContainer },
    totalContainers: 3,
    LPN,
  };
  return renderContainerLabel(template, checkInLabel(label, english));
}

/**
 * Compared in full, so blank lines and the final line break count. One unit of 50 eaches at 12 a
 * case gives 4 whole cases; the 2 left over are not printed.
 */
const expected = `^XA

^CI28
^CW1,E:SIMSUN.FNT

^CF0,40
^FO280,50^A1N,32,32^FD第 1 张  共 3 张^FS

^FO10,100^GB700,1,3^FS

^CF0,40
^FO10,150^A1N,32,32^FDReceipt Id^FS
^FO155,150^FDR1^FS

^CF0,40
^FO10,250^A1N,32,32^FDLot^FS
^FO155,250^FDL1^FS

^CF0,40
^FO10,350^A1N,32,32^FDItem code^FS
^FO155,350^FDA12^FS

^CF0,40
^FO10,450^BY2,3,100^BC^FDLPN0001^FS

^CF0,40
^FO10,600^A1N,48,48^FDGreen tea^FS

^FO10,650^GB700,1,3^FS

^CF0,40
^FO10,700^A1N,45,45^FD12 / 箱^FS
^FO375,700^A1N,45,45^FD4 箱^FS

^XZ
`;

describe('the label of a container', () => {
  it('says what is in it, to the last character', () => {
    expect(checkedIn({})).toBe(expected);
  });

  // 25 pieces without a unit count as eaches: 25 / 12 gives 2 cases.
  it.each([
    ['no case size', { receiptDetail: { csQty: 0 } }, ['^FD / 箱^FS', '^FD 箱^FS']],
    ['a case size of "0"', { receiptDetail: { csQty: '0' } }, ['^FD / 箱^FS', '^FD 箱^FS']],
    ['no lot', { receiptContainer: { lot: undefined } }, ['^FO155,250^FD^FS']],
    ['pieces without a unit', { receiptContainer: { quantity: 25, uom: undefined } }, ['^FD2 箱^FS']],
    ['an underscore in the lot', { receiptContainer: { lot: 'L_1' } }, ['^FO155,250^FDL_1^FS']],
  ])('stays readable with %s', (_, facts, texts) => {
    const label = checkedIn(facts);
    for (const text of texts) expect(label).toContain(text);
  });

  it('prints the signs of a printer command instead of obeying them', () => {
    const label = checkedIn({
      receiptContainer: { lot: 'A_1^FS~JA' },
      receiptDetail: { itemName: 'Tea ~ 5' },
    });
    // `^FH` makes the underscore an escape sign, so the lot's own `_` must become `_5F` too.
    // Fields without a caret or tilde keep theirs, as `L_1` does above.
    expect(label).toBe(
      expected
        .replace('^FDL1^FS', '^FH^FDA_5F1_5EFS_7EJA^FS')
        .replace('^FDGreen tea^FS', '^FH^FDTea _7E 5^FS'),
    );
  });

  it('has no number when printed anew, and the pack size of its own container', () => {
    const container = { ...line, containerCode: 'LPN7', lot: 'L1', quantity: 50, csQty: 10 };
    expect(renderContainerLabel(template, reprintLabel(line, container, english))).toBe(
      expected
        .replace('第 1 张  共 3 张', '第  张  共  张')
        .replace('LPN0001', 'LPN7')
        .replace('12 / 箱', '10 / 箱'),
    );
  });
});

describe('labels on their way to the printer', () => {
  // A batch of exactly one wins over `labelContent`; a longer batch yields to it.
  it.each([
    ['one of a batch', { labelContentArray: ['a'], labelContent: 'b' }, 'a'],
    ['one alone', { labelContent: 'b' }, 'b'],
    ['one asked for beside a batch', { labelContentArray: ['a', 'c'], labelContent: 'b' }, 'b'],
    ['a batch in its order', { labelContentArray: ['a', 'c'] }, ['a', 'c']],
    ['none', { labelContentArray: [] }, undefined],
  ])('go out as %s', (_, body, job) => {
    expect(labelsToPrint(body)).toEqual(job);
  });
});
