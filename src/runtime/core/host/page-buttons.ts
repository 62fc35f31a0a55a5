import { DOCUMENT, Injectable, inject } from '@angular/core';
import { later } from '../events/timing';
import { ownKey } from '../input/input-gate';
import { AppConfig } from '../state/app-config';
import { AppState } from '../state/app-state';

/** Full screen by its standard names and by those that older web views know. */
const FULL_SCREEN = {
  element: ['fullscreenElement', 'webkitFullscreenElement'],
  request: ['requestFullscreen', 'webkitRequestFullscreen'],
  exit: ['exitFullscreen', 'webkitExitFullscreen'],
};

const firstOf = <T>(names: string[], owner: object): T | undefined =>
  names.map(name => Reflect.get(owner, name)).find(Boolean);

/** Does for the device's keys and for the host what the operator could do on the page. */
@Injectable({ providedIn: 'root' })
export class PageButtons {
  readonly #document = inject(DOCUMENT);
  readonly #config = inject(AppConfig);
  readonly #state = inject(AppState);

  /**
   * Closes the uppermost list, calendar, sheet or popover, as Escape does on a desktop; false where nothing lies over
   * the page, or only a question that its own buttons answer. A list that is all of the page goes with it.
   */
  closeCover(): boolean {
    const entries = this.#document.querySelectorAll('[work-page] [form-entry]');
    if (entries.length === 1 && entries[0].matches('[aria-expanded=true]')) return false;
    return !this.#document.body.dispatchEvent(ownKey('Escape', 27));
  }

  /** Presses the back button of the page on screen; full screen ends with the flow. */
  navigateBack(): void {
    const { minuteDuration, normalDuration } = this.#config;
    this.#press('[leads-away=back]');
    later(() => {
      if (!this.#state.activeFlowRoute) this.exitFullScreen();
    }, minuteDuration + normalDuration);
  }

  /** Presses the main page's exit button, which logs out. */
  exit(): void {
    this.#press('[leads-away=exit]');
  }

  launchFullScreen(): void {
    if (!this.#isFullScreen) this.#switchScreen(FULL_SCREEN.request, this.#document.documentElement);
  }

  exitFullScreen(): void {
    if (this.#isFullScreen) this.#switchScreen(FULL_SCREEN.exit, this.#document);
  }

  /** Where the element lies, measured from the top left of what is on screen of the page. */
  getElementOffset(element: HTMLElement | null): { x: number; y: number } {
    const { body, documentElement } = this.#document;
    let x = 0;
    let y = 0;
    for (let box = element; box; box = box.offsetParent as HTMLElement | null) {
      // Which of the two scrolls the page differs from one web view to the next.
      const page = box === body ? documentElement : box;
      x += box.offsetLeft + box.clientLeft - (box.scrollLeft || page.scrollLeft);
      y += box.offsetTop + box.clientTop - (box.scrollTop || page.scrollTop);
    }
    return { x, y };
  }

  get #isFullScreen(): boolean {
    return !!firstOf(FULL_SCREEN.element, this.#document);
  }

  /** Acts a moment later, when the key that asked for it has been dealt with. The last button lies on top. */
  #press(selector: string): void {
    later(
      () =>
        [...this.#document.querySelectorAll(selector)]
          .pop()
          ?.dispatchEvent(new MouseEvent('click', { bubbles: true })),
      this.#config.minuteDuration,
    );
  }

  /** The web view may refuse, for one without a touch of the operator; the work goes on as it is. */
  #switchScreen(names: string[], owner: Element | Document): void {
    void Promise.resolve(firstOf<() => unknown>(names, owner)?.call(owner)).catch(() => undefined);
  }
}
