import { HttpClient } from '@angular/common/http';
import { Injectable, inject, isDevMode } from '@angular/core';
import { mapValues } from 'es-toolkit/object';
import { defer, map, tap, timeout, type Observable } from 'rxjs';
import { deepCopy } from '../records/merge';
import type { OpenRecord } from '../records/open';
import { AppConfig, type AppSettingsFile } from '../state/app-config';
import { AppState } from '../state/app-state';
import { Expressions } from '../expressions/expressions';

/** Describes the newest build on the update server; the phone shell's installer reads the rest. */
export interface AppPackageMetadata {
  version: string;
  [field: string]: unknown;
}

export interface FunctionItem {
  displayName: string;
  type: 'group' | 'item';
  subItems?: FunctionItem[];
  /** The flow that the item starts. */
  nodePath?: string;
  functionPoint?: unknown[];
  /** Whether the operator's roles allow it. */
  allowControl?: boolean;
}

export interface FunctionGroups {
  functionGroups: FunctionItem[];
  timestamp: number;
}

/** The files that come with the terminal, relative to the document base, each with what is said of a broken one. */
const shipped = {
  menu: ['assets/conf/menu.json', 'The menu cannot be read'],
  functions: ['assets/files/functions.json', 'The menu cannot be read'],
  pageletSettings: ['assets/files/pageletSettings.json', 'The settings of the lists cannot be read'],
} as const;

/** The folders of the update server, as `interpolate` fills them. */
const SETTINGS_FOLDER = '${PRESERVED_META_CLOUD_URL.withoutTrailingSlash()}';
export const BUILDS_FOLDER = '${PRESERVED_BUILD_CLOUD_URL.withoutTrailingSlash()}';

/** People write these files, and a comma too many must not pass for a lost connection. */
function parse(text: string, complaint: string) {
  try {
    return JSON.parse(text);
  } catch {
    throw new Error(complaint);
  }
}

/**
 * Whoever reads an entry gets a copy, and may write into it. The record itself is frozen, so that the headers of
 * all messages share it instead of copying it at every step.
 */
function handingOutCopies(settings: OpenRecord): Readonly<OpenRecord> {
  const entries = mapValues(settings, entry => ({ enumerable: true, get: () => deepCopy(entry) }));
  return Object.freeze(Object.defineProperties({}, entries));
}

/** What the terminal reads from outside its code. Each read delivers the file once, or fails. */
@Injectable({ providedIn: 'root' })
export class AppFiles {
  readonly #http = inject(HttpClient);
  readonly #config = inject(AppConfig);
  readonly #state = inject(AppState);
  readonly #expressions = inject(Expressions);

  readAppSettings(): Observable<AppSettingsFile> {
    const version = this.#config.applicationVersion.replaceAll('.', '_');
    return this.#readFromUpdateServer(
      SETTINGS_FOLDER,
      `${this.#buildName()}-${version}.settings.json`,
      'The server list cannot be read',
    );
  }

  readAppMetaData(): Observable<AppPackageMetadata> {
    return this.#readFromUpdateServer(
      BUILDS_FOLDER,
      `${this.#config.platform}/${this.#buildName()}.pkg.json`,
      'The update server names no version.',
    );
  }

  loadMenuOptions<T>(): Observable<T> {
    return this.#readJson(...shipped.menu);
  }

  loadFunctionGroups(): Observable<FunctionGroups> {
    return this.#readJson<FunctionGroups>(...shipped.functions).pipe(
      tap(({ functionGroups }) => {
        if (this.#state.context.$functionPermissionMap) this.applyFunctionGroupControl(functionGroups);
      }),
    );
  }

  /** Also keeps the settings in the context, where the pagelets look up their own by node path. */
  loadPageletSettings(): Observable<Readonly<OpenRecord>> {
    return this.#readJson<OpenRecord>(...shipped.pageletSettings).pipe(
      map(settings => (this.#state.context.$pageletSettings = handingOutCopies(settings))),
    );
  }

  /** Allows an item to the roles of its flow, and a group when one of its items is allowed. */
  applyFunctionGroupControl(items: FunctionItem[]): void {
    const { $functionPermissionMap: permissions, $role: roles } = this.#state.context;
    for (const item of items) {
      const { type, subItems = [], nodePath = '' } = item;
      if (type === 'group') this.applyFunctionGroupControl(subItems);
      item.allowControl =
        type === 'group'
          ? subItems.some(({ allowControl }) => allowControl)
          : !!roles?.some(role => permissions?.get(nodePath)?.has(role));
    }
  }

  #buildName(): string {
    const { applicationId, appChannelId } = this.#config;
    return `${applicationId}-${appChannelId}-${isDevMode() ? 'debug' : 'release'}`;
  }

  #readFromUpdateServer<T>(folder: string, file: string, complaint: string): Observable<T> {
    return defer(() => this.#readJson<T>(`${this.#expressions.interpolate(folder)}/${file}`, complaint)).pipe(
      timeout(1000 * this.#config.shortTimeout),
    );
  }

  /** The time in the address keeps a cached copy from being used. */
  #readJson<T>(address: string, complaint: string): Observable<T> {
    const read = defer(() =>
      this.#http.get(address, { params: { timestamp: Date.now() }, responseType: 'text' }),
    );
    return read.pipe(map(text => parse(text, complaint)));
  }
}
