/**
 * Makes `dist/phone-shell` of `dist/terminal`, for a phone shell that carries the terminal. Android 9 and older tell no
 * type for its files, and without one a browser runs no modules: so all code becomes one plain script.
 */
import { build } from 'esbuild';
import { cpSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

const [terminal, phoneShell] = ['dist/terminal', 'dist/phone-shell'];
const page = readFileSync(`${terminal}/index.html`, 'utf8');
const modules = [...page.matchAll(/<script src="([^"]+)" type="module"><\/script>/g)];

rmSync(phoneShell, { recursive: true, force: true });
cpSync(terminal, phoneShell, {
  recursive: true,
  filter: file => !/(main|polyfills|chunk)-[\w-]+\.js$/.test(file),
});
await build({
  stdin: { contents: modules.map(([, file]) => `import './${file}';`).join(''), resolveDir: terminal },
  outfile: `${phoneShell}/terminal.js`,
  bundle: true,
  minify: true,
  charset: 'utf8',
  define: { 'import.meta.url': 'document.baseURI' },
});
const plainPage = modules.reduce((text, [tag]) => text.replace(tag, ''), page);
writeFileSync(
  `${phoneShell}/index.html`,
  plainPage.replace('</body>', '<script src="terminal.js"></script></body>'),
);
