import { Injectable, isDevMode } from '@angular/core';

/**
 * The terminal's log. Messages, headers and bodies never go in here: they hold the operator's password.
 */
@Injectable({ providedIn: 'root' })
export class Logger {
  private readonly speaksOfAll = isDevMode();

  error(text: string): void {
    console.error(text);
  }

  info(text: string): void {
    if (this.speaksOfAll) console.info(text);
  }

  debug(text: string): void {
    if (this.speaksOfAll) console.debug(text);
  }
}
