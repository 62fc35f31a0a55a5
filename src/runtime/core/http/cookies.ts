import { DOCUMENT, Injectable, inject } from '@angular/core';
import { AppConfig } from '../state/app-config';

export interface CookieOptions {
  expires?: Date | string;
  path?: string;
  domain?: string;
  secure?: boolean;
}

const LONGEST_COOKIE = 4096;

/** The text that sets a cookie; a null or absent value deletes it. */
function cookieText(name: string, value: string | null | undefined, options: CookieOptions): string {
  const { path = '/', domain, secure } = options;
  const expires = value == null ? new Date(0) : options.expires && new Date(options.expires);
  return [
    `${name}=${encodeURIComponent(value ?? '')}`,
    `path=${path}`,
    domain && `domain=${domain}`,
    expires && `expires=${expires.toUTCString()}`,
    secure && 'secure',
  ]
    .filter(Boolean)
    .join(';')
    .slice(0, LONGEST_COOKIE);
}

const storage = (area: () => Storage) => ({
  get: (key: string): string | null => area().getItem(key),
  set: (key: string, text: string): void => area().setItem(key, text),
  delete: (key: string): void => area().removeItem(key),
});

/** The small texts that the web view keeps for the terminal. */
@Injectable({ providedIn: 'root' })
export class Cookies {
  readonly #document = inject(DOCUMENT);
  readonly #config = inject(AppConfig);

  readonly Cookie = {
    get: (name: string): string => this.getCookie(name),
    set: (name: string, value: string | null, options?: CookieOptions): void =>
      this.setCookie(name, value, options),
    delete: (name: string): void => this.setCookie(name, null),
    clear: (): void => this.clearAllCookies(),
  };
  readonly SessionStorage = storage(() => sessionStorage);
  readonly LocalStorage = storage(() => localStorage);

  /** The value as stored, whatever the letter case of the name; "" when there is none. */
  getCookie(name: string): string {
    const wanted = name.toLowerCase();
    return this.#entries().find(entry => entry.name.toLowerCase() === wanted)?.value ?? '';
  }

  setCookie(name: string, value?: string | null, options: CookieOptions = {}): void {
    this.#document.cookie = cookieText(encodeURIComponent(name), value, options);
  }

  clearAllCookies(): void {
    // A cookie set without a domain and one set for this host are two: only the matching text deletes each.
    for (const domain of [undefined, this.#document.location.hostname]) {
      for (const { name } of this.#entries()) this.#document.cookie = cookieText(name, null, { domain });
    }
  }

  getAuthenticationCookieName(): string {
    const { applicationId, appChannelId, applicationVersion } = this.#config;
    return `${applicationId}-${appChannelId}-${applicationVersion}-Authentication`;
  }

  #entries(): { name: string; value: string }[] {
    return this.#document.cookie.split(';').map(entry => {
      const [name] = entry.split('=', 1);
      return { name: name.trim(), value: entry.slice(name.length + 1) };
    });
  }
}
