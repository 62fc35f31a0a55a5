import { Injectable } from '@angular/core';
import { isSafeKey, mergeInto } from '../records/merge';

/** One entry of the server list: how to reach a warehouse server and what to set when it is chosen. */
export interface ServerOption {
  /** The name the login page lists. */
  desc?: string;
  settings: { secure?: boolean; host: string; port: number | string; scheme?: string; relative?: string };
  /** Keys of `AppConfig`, and the customer database and client version that every request names. */
  extended?: Record<string, unknown> & { customerId?: string; vyxVersion?: string };
  /** The entry's position in the list. */
  index?: number;
}

/** The update server's file with the server list. */
export interface AppSettingsFile {
  content?: ServerOption[];
  extended?: Record<string, unknown>;
}

/** In pixels, or as CSS writes it. */
export interface RowHeights {
  rowHeight?: number | string | null;
  /** Row height of page grids; without it the rows share the height. */
  pageRowHeight?: number | string | null;
}

/**
 * The configuration. Last wins: the defaults here, the build's start-up values, the settings file's
 * `extended`, the chosen server's `extended`.
 */
@Injectable({ providedIn: 'root' })
export class AppConfig {
  applicationVersion = '0.0.1';
  appChannelId = 'standard';
  extra: Record<string, unknown> = {};
  /** A modal dialog closes through its own buttons only. */
  modalDialogConfig: { disableClose: boolean; panelClass: string | string[]; hasBackdrop: boolean } = {
    disableClose: true,
    panelClass: 'modalDialog',
    hasBackdrop: true,
  };
  toastConfig = {
    panelClass: ['toast'],
    horizontalPosition: 'center' as const,
    verticalPosition: 'bottom' as const,
  };
  popoverConfig = {
    panelClass: 'popoverOverlay',
    hasBackdrop: true,
    backdropClass: 'cdk-overlay-transparent-backdrop',
    maxHeight: 500,
  };
  /** How runtime requests authenticate; warehouse requests carry headers of their own. */
  authentication: { type?: string; [setting: string]: unknown } | null = null;
  appName = 'DEFAULT';
  applicationId = 'DEFAULT';
  platform = 'browser';

  // Seconds.
  sessionTimeout = 3600;
  /** The longest wait of the progress spinner for its next report. */
  requestTimeout = 60;
  /** A flow takes the same number as milliseconds, for as long as a loop needs to settle. */
  shortTimeout = 10;

  // Milliseconds.
  /** No sixty seconds, but a minute moment: what comes in one burst counts once. */
  minuteDuration = 50;
  shortDuration = 350;
  normalDuration = 450;
  shortInfoDuration = 500;
  infoDuration = 3000;
  errorDuration = 5000;

  styles: { handSet: RowHeights; webScreen: RowHeights } = {
    handSet: { rowHeight: 65 },
    webScreen: { rowHeight: 80 },
  };

  /** Absent until the settings file has been read. */
  declare serverOptions?: ServerOption[];
  declare appOptions?: { autoLogin: boolean };

  importSettings(server: Pick<ServerOption, 'extended'>): void {
    this.take(server.extended);
  }

  importBaseSettings(file: AppSettingsFile): void {
    this.take(file.extended);
  }

  /** A file may change what the configuration has, never add to it and never erase. */
  private take(extended: Record<string, unknown> = {}): void {
    const known = Object.entries(extended ?? {}).filter(
      ([key, value]) => value != null && isSafeKey(key) && Object.hasOwn(this, key),
    );
    mergeInto(this, Object.fromEntries(known));
  }
}
