/**
 * Cuts the icons that the terminal shows out of the icon font (490 KB) and writes them as text into the
 * theme: no request of their own, so the first screen comes with its icons. Run `npm run icons` after a
 * change to icons.json.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { Blob, Buffer, Face, Font, shape } from 'harfbuzzjs';
import subsetFont from 'subset-font';

const theme = 'src/shell/theme';
const { letters, menu } = JSON.parse(readFileSync(`${theme}/icons.json`, 'utf8')) as {
  letters: string[];
  menu: Record<string, string>;
};

const source = readFileSync('node_modules/@material-symbols/font-600/material-symbols-sharp.woff2');
const uncut = { keepAllGlyphs: true, targetFormat: 'sfnt' as const };
const whole = new Uint8Array(await subsetFont(source, '', uncut));
const face = new Face(new Blob(whole.buffer));
const font = new Font(face);

/** The font draws an icon where its name is written; this is the drawing behind the name. */
function glyphOf(name: string): number {
  const text = new Buffer();
  text.addText(name);
  text.guessSegmentProperties();
  shape(font, text);
  const glyphs = text.getGlyphInfos();
  if (glyphs.length !== 1) throw new Error(`The icon font has no "${name}".`);
  return glyphs[0].codepoint;
}

const characters = new Map([...face.collectUnicodes()].map(character => [font.glyph(character), character]));
const kept = letters.map(name => String.fromCodePoint(characters.get(glyphOf(name))!)).join('');
// Without closure: with all letters of the alphabet at hand, every icon of the font could be written.
const cut = await subsetFont(source, kept + letters.join(''), {
  targetFormat: 'woff2',
  noLayoutClosure: true,
});

writeFileSync(
  `${theme}/_icon-data.scss`,
  `// Written by scripts/draw-icons.ts from icons.json.
$letters: 'data:font/woff2;base64,${cut.toString('base64')}';
$menu: (
${Object.entries(menu)
  .map(([name, icon]) => `  '${name}': '${font.glyphToPath(glyphOf(icon))}',`)
  .join('\n')}
);
`,
);
