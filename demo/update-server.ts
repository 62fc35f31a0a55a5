import { readFileSync } from 'node:fs';
import { deployment } from '@core/state/deployment';
import { json, notFound, type DemoRequest, type Reply } from './http';
import { customers } from './warehouse/people';

const { version } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'));

const { metaCloudUrl, buildCloudUrl, platform } = deployment;
const build = 'OrlendReceivingNextHandset-harbek-release';
/** Tells a terminal of this version where its warehouse servers are. */
const settingsFile = `${metaCloudUrl}/${build}-${version.replaceAll('.', '_')}.settings.json`;
/** Tells every version which build is the newest. */
const releaseFile = `${buildCloudUrl}/${platform}/${build}.pkg.json`;

/** Plays the update server, which holds two files. Builds for development ask for a "debug" in place of the release. */
export function answerUpdateRequest({ path, headers }: DemoRequest, newest: string = version): Reply {
  const file = path.replace('-debug', '-release');
  if (file === releaseFile) return json({ version: newest });
  if (file !== settingsFile) return notFound();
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
