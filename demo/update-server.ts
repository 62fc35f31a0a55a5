import { readFileSync } from 'node:fs';
import { json, notFound, type DemoRequest, type Reply } from './http';
import { customers } from './warehouse/people';

const { version } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'));

/**
 * Plays the update server, which tells a terminal where its warehouse servers are (`…/app/settings/….settings.json`)
 * and which build is the newest (`…/app/build/<platform>/….pkg.json`).
 */
export function answerUpdateRequest({ path, headers }: DemoRequest, newest: string = version): Reply {
  if (path.endsWith('.pkg.json')) return json({ version: newest });
  if (!path.endsWith('.settings.json')) return notFound();
  const { hostname, port } = new URL(`http://${headers.host}`);
  return json({
    content: customers.map(({ id, name }) => ({
      desc: name,
      settings: { secure: false, host: hostname, port: Number(port) || 80 },
      extended: { customerId: id, vyxVersion: '3.2' },
    })),
    extended: {},
  });
}
