/** A mark on a label; places and sizes in printer dots, from the top left corner. */
export type Mark =
  | { kind: 'text'; x: number; y: number; size: number; text: string }
  | { kind: 'box'; x: number; y: number; width: number; height: number }
  | { kind: 'barcode'; x: number; y: number; height: number; bar: number; text: string };

/** Reads the part of the printer's language that our labels are written in. */
export function readLabel(zpl: string): Mark[] {
  const marks: Mark[] = [];
  const usual = { size: 30, bar: 2, height: 10 };
  let field = { x: 0, y: 0, size: usual.size, isBarcode: false, isEscaped: false };

  const commands: Record<string, (text: string, numbers: number[]) => void> = {
    CF: (_, [, size]) => (usual.size = field.size = size),
    BY: (_, [bar, , height]) => Object.assign(usual, { bar, height }),
    FO: (_, [x, y]) => Object.assign(field, { x, y }),
    A: (_, [, size]) => (field.size = size),
    BC: () => (field.isBarcode = true),
    FH: () => (field.isEscaped = true),
    GB: (_, [width, height, thickness]) => {
      const { x, y } = field;
      marks.push({
        kind: 'box',
        x,
        y,
        width: Math.max(width, thickness),
        height: Math.max(height, thickness),
      });
    },
    FD: data => {
      const { x, y, size, isBarcode, isEscaped } = field;
      const text = isEscaped ? unescape(data) : data;
      if (isBarcode) marks.push({ kind: 'barcode', x, y, height: usual.height, bar: usual.bar, text });
      else marks.push({ kind: 'text', x, y, size, text });
    },
    FS: () => (field = { x: 0, y: 0, size: usual.size, isBarcode: false, isEscaped: false }),
  };

  // The command that sets a font carries the font's name as its second letter: ^A1.
  for (const [, command, text] of zpl.replace(/[\r\n]/g, '').matchAll(/\^(A|[A-Z][A-Z0-9])([^^]*)/g)) {
    commands[command]?.(text, text.split(',').map(Number));
  }
  return marks;
}

/** Turns bytes written as `_5E` back into text. */
const unescape = (data: string) =>
  decodeURIComponent(encodeURIComponent(data).replace(/_([0-9a-f]{2})/gi, '%$1'));
