import { readFileSync } from 'node:fs';
import { deployment } from '@core/state/deployment';
import { json, type DemoRequest, type Reply } from './http';
import { customers } from './warehouse/people';

export const { version } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'));

/** What the update server has when it offers a newer build. */
export const nextVersion = `${parseInt(version) + 1}.0.0`;

const { metaCloudUrl, buildCloudUrl, platform } = deployment;
const build = 'OrlendReceivingNextHandset-harbek-release';

/** The demo takes the place of the update server, whatever host that has. */
const onDemo = (address: string) => address.replace(/^(\w+:)?\/\/[^/]+/, '/update-server');
const folderOf = (address: string) => onDemo(address).replace(/\/$/, '');

export const buildsFolder = folderOf(buildCloudUrl);
/** Tells a terminal of this version where its warehouse servers are. */
export const settingsFile = `${folderOf(metaCloudUrl)}/${build}-${version.replaceAll('.', '_')}.settings.json`;
/** Tells every version which build is the newest. */
export const releaseFile = `${buildsFolder}/${platform}/${build}.pkg.json`;

/** Lets a script of the terminal ask the demo. */
export const askingDemo = (script: string): string =>
  [metaCloudUrl, buildCloudUrl].reduce((text, address) => text.replaceAll(address, onDemo(address)), script);

/**
 * Plays the update server, which holds two files, and leaves all else to others. Builds for development ask for a
 * "debug" in place of the release.
 */
export function answerUpdateRequest(
  { path, headers }: DemoRequest,
  hasNewerBuild: boolean,
): Reply | undefined {
  const file = path.replace('-debug', '-release');
  if (file === releaseFile) return json({ version: hasNewerBuild ? nextVersion : version });
  if (file !== settingsFile) return undefined;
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
