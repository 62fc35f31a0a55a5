/**
 * The hosts around the terminal. Everything the terminal knows of their globals stands here: the phone
 * shell's bridge `cordova` with its event `deviceready`, and the desktop shell's `desktopShell`.
 */
export type HostKind = 'phone-shell' | 'desktop-shell' | 'browser';

/** Asks the phone shell for one action. */
export type BridgeExec = (
  success: (reply: unknown) => void,
  failure: (error: unknown) => void,
  service: string,
  action: string,
  args: unknown[],
) => void;

export interface DesktopShell {
  localAppService: {
    getPrinters(): Promise<{ name: string }[]>;
    print(...args: unknown[]): Promise<unknown>;
    printByCommand(...args: unknown[]): Promise<unknown>;
  };
}

const host = globalThis as { cordova?: { exec: BridgeExec }; desktopShell?: DesktopShell };

export const phoneBridge = (): BridgeExec | undefined =>
  host.cordova && ((...call) => host.cordova!.exec(...call));
export const desktopShell = (): DesktopShell | undefined => host.desktopShell;

export const hostKind = (): HostKind =>
  host.cordova ? 'phone-shell' : host.desktopShell ? 'desktop-shell' : 'browser';

/** Settles once the shell has reported ready; the shell answers a late listener at once. */
export const phoneShellReady = (): Promise<void> =>
  new Promise(resolve => document.addEventListener('deviceready', () => resolve(), { once: true }));
