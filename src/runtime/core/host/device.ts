import { Clipboard } from '@angular/cdk/clipboard';
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { hostKind } from './phone-shell';

/** What the host around the terminal is and can do. */
@Injectable({ providedIn: 'root' })
export class Device {
  readonly #document = inject(DOCUMENT);
  readonly #clipboard = inject(Clipboard);

  readonly platform = hostKind();

  /** The language tag of the device, such as "zh-CN". */
  getLanguage(): string {
    const { languages, language, browserLanguage, systemLanguage, userLanguage } = navigator as Navigator &
      Partial<Record<'browserLanguage' | 'systemLanguage' | 'userLanguage', string>>;
    const named = [...(languages ?? []), language, browserLanguage, systemLanguage, userLanguage];
    return named.find(Boolean) ?? 'en-US';
  }

  /** Tells whether a file input can choose whole folders. */
  getSupportedBrowserFeature(): { webkitdirectory: boolean } {
    const input = this.#document.createElement('input');
    input.type = 'file';
    input.setAttribute('webkitdirectory', '');
    return { webkitdirectory: !!input.webkitdirectory };
  }

  copyText(text: string): void {
    this.#clipboard.copy(text);
  }
}
