import { readdir, readFile } from 'node:fs/promises';
import { extname, join, relative } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { notFound, redirect, type DemoRequest, type Reply } from './http';
import { askingDemo } from './update-server';

const types: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.ejs': 'text/plain; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.woff2': 'font/woff2',
};

export const typeOf = (file: string): string => types[extname(file)] ?? 'application/octet-stream';

const isText = (file: string) => /^text|json|svg/.test(typeOf(file));
const hasHash = (file: string) => /^(?!assets\/).*-[\w-]{8}\.\w+$/.test(file);

interface StaticFile {
  plain: Buffer;
  zipped?: Buffer;
}

/** Read and packed once, so that no request waits for either. */
const folders = new Map<string, Promise<Map<string, StaticFile>>>();

async function readFolder(folder: string): Promise<Map<string, StaticFile>> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true }).catch(() => []);
  const files = entries.filter(entry => entry.isFile()).map(({ parentPath, name }) => join(parentPath, name));
  return new Map(
    await Promise.all(
      files.map(async path => {
        const content = await readFile(path);
        const plain = extname(path) === '.js' ? Buffer.from(askingDemo(content.toString())) : content;
        const zipped = isText(path) ? await promisify(gzip)(plain, { level: 9 }) : undefined;
        return [relative(folder, path), { plain, zipped }] as const;
      }),
    ),
  );
}

/** The terminal's place below the address root: its document base. */
const base = '/android_asset/www/';

const shellScripts = new Map([
  ['phone', '/phone/cordova.js'],
  ['desktop', '/phone/desktop-shell.js'],
]);

/** Serves the built terminal; `?shell=phone` and `?shell=desktop` open it as those shells would. */
export async function serveTerminal(folder: string, request: DemoRequest): Promise<Reply> {
  const { path, query, headers } = request;
  if (!path.startsWith(base)) return redirect(`${base}?${new URLSearchParams(query)}`.replace(/\?$/, ''));
  if (!folders.has(folder)) folders.set(folder, readFolder(folder));
  const files = await folders.get(folder)!;

  const name = path.slice(base.length) || 'index.html';
  const file = files.get(name);
  if (file && name !== 'index.html') {
    return fileReply(name, file, request, hasHash(name) ? 'public, max-age=31536000, immutable' : 'no-cache');
  }
  // A phone shell puts its bridge here. In a browser there is none, and the page must not wait to hear so.
  if (name === 'cordova.js')
    return { headers: { 'Content-Type': typeOf(name), 'Cache-Control': 'max-age=86400' } };

  // An address typed by hand belongs to one of the terminal's pages, but a missing file stays missing.
  if (name !== 'index.html' && !headers.accept?.includes('text/html')) return notFound();
  const index = files.get('index.html');
  if (!index) return notFound('The terminal has not been built yet: npm run build');
  const shell = shellScripts.get(query.shell);
  const page = shell ? { plain: insideShell(index.plain, shell) } : index;
  const reply = fileReply('index.html', page, request, 'no-store');
  return { ...reply, headers: { ...reply.headers, 'Content-Security-Policy': policyOf(index.plain) } };
}

function fileReply(
  name: string,
  { plain, zipped }: StaticFile,
  { headers }: DemoRequest,
  cacheControl: string,
): Reply {
  const common = { 'Content-Type': typeOf(name), 'Cache-Control': cacheControl, Vary: 'Accept-Encoding' };
  return zipped && headers['accept-encoding']?.includes('gzip')
    ? { headers: { ...common, 'Content-Encoding': 'gzip' }, body: zipped }
    : { headers: common, body: plain };
}

/** The host page's own content policy, so that the two cannot differ. */
function policyOf(page: Buffer): string {
  const meta = /<meta[^>]*http-equiv="content-security-policy"[^>]*>/i.exec(page.toString())?.[0] ?? '';
  return /content="([^"]*)"/i.exec(meta)?.[1] ?? "script-src 'self'";
}

function insideShell(page: Buffer, script: string): Buffer {
  return Buffer.from(page.toString().replace('<head>', `<head><script src="${script}"></script>`));
}
