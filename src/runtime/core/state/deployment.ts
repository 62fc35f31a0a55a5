/**
 * What a deployment decides. The values here are those of the demo warehouse and say so: put your own in
 * their place before a build leaves the house.
 */
export interface Deployment {
  /** Shared with the warehouse server, which checks the signature of every request with it. */
  signingKey: string;
  /**
   * Base address of the app settings files on the update server. A path is enough where the terminal's own web server
   * has them; a phone shell that carries the terminal needs a whole address, with https.
   */
  metaCloudUrl: string;
  /** Likewise, of the build metadata and builds. */
  buildCloudUrl: string;
  /** Names the folder of this host's builds on the update server. */
  platform: string;
  /** Shown on the about page, and the title of the document. */
  appName: string;
}

export const deployment: Deployment = {
  signingKey: 'demo-key',
  metaCloudUrl: '/update/app/settings',
  buildCloudUrl: '/update/deploy/app/build',
  platform: 'phone-shell',
  appName: 'Demo Warehouse Terminal',
};
