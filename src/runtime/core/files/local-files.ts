/*
 * Turns the browser's file or folder picker into a promise, using a hidden input that sits in the
 * document for one choice and is removed once it has settled.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { later } from '../events/timing';

/** Files that the operator chooses on the device; null when the choice was dismissed. */
@Injectable({ providedIn: 'root' })
export class LocalFiles {
  readonly #document = inject(DOCUMENT);

  async selectLocalFile(extension = ''): Promise<File | null> {
    // 'csv' becomes the filter '.csv'.
    const files = await this.#choose({ accept: extension && `.${extension}` });
    return files?.[0] ?? null;
  }

  selectLocalFolder(): Promise<FileList | null> {
    return this.#choose({ webkitdirectory: true, multiple: true });
  }

  #choose(wanted: Partial<HTMLInputElement>): Promise<FileList | null> {
    const input = this.#document.createElement('input');
    Object.assign(input, wanted, { type: 'file', hidden: true });
    this.#document.body.append(input);
    // The promise executor below runs at once, so both listeners are attached before this method
    // returns.
    later(() => input.click());
    return new Promise(resolve => {
      const settle = () => {
        resolve(input.files?.length ? input.files : null);
        later(() => input.remove());
      };
      input.addEventListener('change', settle);
      input.addEventListener('cancel', settle);
    });
  }
}
