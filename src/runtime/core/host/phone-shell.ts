import { InjectionToken } from '@angular/core';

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

/** A printer of the desktop shell's computer. */
export interface Printer {
  name: string;
  isDefault?: boolean;
  /** 0 is ready. */
  status: number;
  options?: { 'printer-state-reasons'?: string };
}

/** Carries `error` when nothing was printed. */
export type PrintAnswer = { error?: string } | void;

export interface DesktopShell {
  localAppService: {
    getPrinters(): Promise<Printer[]>;
    print(content: string, options?: object): Promise<PrintAnswer>;
    printByCommand(content: string, deviceName: string): Promise<PrintAnswer>;
  };
}

const host = globalThis as { cordova?: { exec: BridgeExec }; desktopShell?: DesktopShell };

export const phoneBridge = (): BridgeExec | undefined =>
  host.cordova && ((...call) => host.cordova!.exec(...call));
export const desktopShell = (): DesktopShell | undefined => host.desktopShell;

export const hostKind = (): HostKind =>
  host.cordova ? 'phone-shell' : host.desktopShell ? 'desktop-shell' : 'browser';

/** Settles with the shell's ready event, which comes once: the start of the terminal asks for it, so that it is heard. */
export const PHONE_SHELL_READY = new InjectionToken<Promise<void>>('PHONE_SHELL_READY', {
  factory: () =>
    new Promise(resolve => document.addEventListener('deviceready', () => resolve(), { once: true })),
});
