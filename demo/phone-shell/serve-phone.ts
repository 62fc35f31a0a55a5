/*
 * Answers requests below `/phone/` from a fixed table that maps each public name to a file on
 * disk. Scripts are kept as TypeScript and converted on every request, so an edit shows at the
 * next reload without a build. Other files go out as they are.
 */
import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { notFound, type Reply } from '../http';
import { typeOf } from '../static-files';

const here = (file: string) => new URL(file, import.meta.url);
const font =
  '@fontsource-variable/atkinson-hyperlegible-next/files/atkinson-hyperlegible-next-latin-wght-normal.woff2';

/**
 * The content type follows the requested name, the conversion the file behind it: `frame.js` is
 * sent as a script though it is read from `frame.ts`.
 */
const files: Record<string, URL | string> = {
  'index.html': here('frame.html'),
  'frame.css': here('frame.css'),
  'frame.js': here('frame.ts'),
  'zpl.js': here('zpl.ts'),
  'cordova.js': here('cordova.ts'),
  'desktop-shell.js': here('../desktop-shell/desktop-shell.ts'),
  'font.woff2': createRequire(import.meta.url).resolve(font),
};

/** Serves the hand-held that stands on the newcomer's screen: its frame, its phone shell and its label printer. */
export async function servePhone(path: string): Promise<Reply> {
  // The bare `/phone/` leaves an empty name and gets the frame's page.
  const name = path.slice('/phone/'.length) || 'index.html';
  const file = files[name];
  if (!file) return notFound();
  const content = await readFile(file);
  return {
    headers: {
      'Content-Type': typeOf(name),
      'Cache-Control': 'no-cache',
      'Content-Security-Policy': "script-src 'self'",
    },
    body: String(file).endsWith('.ts') ? await toBrowserScript(content.toString()) : content,
  };
}

async function toBrowserScript(source: string): Promise<string> {
  // Loaded on first use: most tests open no phone.
  const { default: ts } = await import('typescript');
  // Types are stripped without being checked, and imports stay as written, so the browser fetches
  // `./zpl.js` from this table by itself.
  const { ES2022 } = ts.ScriptTarget;
  return ts.transpileModule(source, { compilerOptions: { target: ES2022, module: ts.ModuleKind.ES2022 } })
    .outputText;
}
