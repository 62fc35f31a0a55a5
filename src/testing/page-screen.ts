import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { ApplicationRef, Injector, NgZone, provideZoneChangeDetection, type Type } from '@angular/core';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { ActivatedRoute } from '@angular/router';
import { DIALOG_COMPONENTS } from '@core/dialogs/dialog-components';
import { Dialogs } from '@core/dialogs/dialogs';
import { RestartableSubject } from '@core/events/restartable-subject';
import { SCAN_MS } from '@core/input/scans';
import { initStaticLocator } from '@core/pages/init-static-locator';
import type { PageBase, Refused } from '@core/pages/page-base';
import { FlowMessage } from '@core/records/flow-message';
import { AppState } from '@core/state/app-state';
import { dialogComponents } from '@dialogs/dialog-components';
import { provideTranslations } from '@shell/start/translations';
import { isEqual } from 'es-toolkit';
import pageletSettings from '../assets/files/pageletSettings.json';
import { speakEnglish } from './translation';

const FIELD = '.text-entry, mat-form-field';

const textOf = (element?: Element | null): string => element?.textContent?.trim() ?? '';
const captionOf = (field?: Element | null): string => textOf(field?.querySelector('label'));

const keyCodes = {
  Enter: 13,
  Escape: 27,
  PageDown: 34,
  ArrowLeft: 37,
  ArrowUp: 38,
  ArrowRight: 39,
  ArrowDown: 40,
};

/** A key as a device sends it; how long ago the last one came tells a scan from a finger. */
const keyEvent = (type: string, init: KeyboardEventInit): KeyboardEvent =>
  Object.defineProperty(new KeyboardEvent(type, { bubbles: true, cancelable: true, ...init }), 'timeStamp', {
    value: performance.now(),
  });

/** Brings the screen up to date, as the browser does after each event. */
export const draw = (): void => TestBed.inject(NgZone).run(() => TestBed.inject(ApplicationRef).tick());

/**
 * A page as its operator sees and uses it: keys go where the cursor stands, taps where the finger points. It
 * alone knows how the screen is built. Time is fake.
 */
export class PageScreen {
  /** What the page has reported to its flow step. */
  readonly results: unknown[] = [];
  private readonly navigation = {
    messageSubject: new RestartableSubject<FlowMessage>(),
    pageSubject: new RestartableSubject<unknown>(),
  };

  private readonly routeData = { body: {}, message: new FlowMessage(), navigation: this.navigation };
  private shown?: ComponentFixture<PageBase>;
  private typedAt = 0;

  private constructor() {
    this.navigation.pageSubject.subscribe(result => this.results.push(result));
  }

  /** Opens a page as its flow step does. */
  static async open(page: Type<PageBase>, body: object = {}, context: object = {}): Promise<PageScreen> {
    const screen = new PageScreen();
    const { routeData } = screen;
    TestBed.configureTestingModule({
      providers: [
        provideZoneChangeDetection(),
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslations(),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: DIALOG_COMPONENTS, useValue: dialogComponents },
        { provide: ActivatedRoute, useValue: { snapshot: { data: { routeData, pagePath: 'page' } } } },
      ],
    });
    initStaticLocator(TestBed.inject(Injector));
    speakEnglish();
    Object.assign(TestBed.inject(AppState).context, { $pageletSettings: pageletSettings }, context);
    await TestBed.inject(Dialogs).preloadDialogs();
    vi.useFakeTimers();
    await screen.show(page, body);
    return screen;
  }

  /** The operator goes on to another page. */
  async goTo(page: Type<PageBase>, body: object = {}): Promise<void> {
    await this.leave();
    await this.show(page, body);
  }

  private async show(page: Type<PageBase>, body: object): Promise<void> {
    this.routeData.body = body;
    this.shown = TestBed.createComponent(page);
    this.shown.autoDetectChanges();
    await this.wait();
  }

  /** The page itself, for what a host asks of it. */
  get instance(): PageBase {
    return this.shown!.componentInstance;
  }

  /** The flow shows the same step once more while its page is still there. */
  async showAgain(body: object, refused?: Refused): Promise<void> {
    TestBed.inject(NgZone).run(() => this.instance.initData(body, new FlowMessage(), refused));
    await this.wait();
  }

  /** What was entered is refused. Then the records behind the page are read again, and may have changed. */
  async refuse(body: object, field = ''): Promise<void> {
    const { body: before } = this.instance;
    await this.showAgain(before, { field });
    if (!isEqual(body, before)) await this.showAgain(body, {});
  }

  /** The flow takes the page away. */
  async leave(): Promise<void> {
    this.shown!.destroy();
    await this.wait();
  }

  /** Lets the page answer; more than a moment only when something lasts. */
  async wait(ms = 60): Promise<void> {
    for (const step of [0, 0, 0, ms, 0]) {
      await vi.advanceTimersByTimeAsync(step);
      draw();
    }
  }

  /** The captions over the cursor; empty when a key would land nowhere. */
  get cursor(): string {
    return captionOf(document.activeElement?.closest(FIELD));
  }

  get toast(): string {
    return textOf(document.querySelector('app-toast span'));
  }

  /** The captions of the fields that carry an error line. */
  get wrongFields(): string[] {
    return [...document.querySelectorAll('.text-entry > small')].map(line => captionOf(line.closest(FIELD)));
  }

  /** What the fields with this caption show. */
  values(caption: string): string[] {
    return [...document.querySelectorAll(FIELD)]
      .filter(field => captionOf(field) === caption)
      .map(field => field.querySelector('input')?.value ?? textOf(field.querySelector('mat-select')));
  }

  /** What is only read, by its caption. */
  get facts(): Record<string, string> {
    const captions = [...document.querySelectorAll('dt')];
    return Object.fromEntries(captions.map(caption => [textOf(caption), textOf(caption.nextElementSibling)]));
  }

  /** What the uppermost dialog says; empty when there is none. */
  get dialog(): string {
    return textOf([...document.querySelectorAll('mat-dialog-container')].pop());
  }

  /** Taps the field with this caption. */
  touch(caption: string): void {
    const fields = [...document.querySelectorAll<HTMLElement>(FIELD)];
    fields
      .find(field => captionOf(field) === caption)!
      .querySelector('input')!
      .focus();
  }

  /** Types as a scanner does: the characters, then Enter. Without any, a finger presses Enter. */
  async scan(code: string): Promise<void> {
    this.type(code);
    await vi.advanceTimersByTimeAsync(2);
    await this.press('Enter');
  }

  type(text: string): void {
    // The first key may lead the cursor to its field.
    let typed = '';
    for (const key of text) {
      if (!document.activeElement!.dispatchEvent(keyEvent('keydown', { key }))) continue;
      typed += key;
      if (document.activeElement instanceof HTMLInputElement)
        document.activeElement.dispatchEvent(new InputEvent('beforeinput', { data: key, bubbles: true }));
    }
    this.typedAt = performance.now();
    const field = document.activeElement;
    if (!(field instanceof HTMLInputElement) || (text && !typed)) return;
    field.setRangeText(typed, field.selectionStart!, field.selectionEnd!, 'end');
    field.dispatchEvent(new InputEvent('input', { bubbles: true }));
  }

  /** As a slow scanner does: the page goes on between two keys. */
  async typeSlowly(text: string, msPerKey: number): Promise<void> {
    for (const key of text) {
      this.type(key);
      await vi.advanceTimersByTimeAsync(msPerKey);
    }
  }

  async press(key: keyof typeof keyCodes, options: KeyboardEventInit = {}): Promise<void> {
    // A finger looks first. The Enter of a scan does not.
    if (key === 'Enter' && performance.now() - this.typedAt >= SCAN_MS)
      await vi.advanceTimersByTimeAsync(500);
    const press = { key, keyCode: keyCodes[key], ...options };
    const target = document.activeElement!;
    const isTaken = target.dispatchEvent(keyEvent('keydown', press));
    if (isTaken && key === 'Enter' && target instanceof HTMLButtonElement) target.click();
    document.activeElement!.dispatchEvent(keyEvent('keyup', press));
    await this.wait();
  }

  /** The first Enter after a message is for the message. */
  answerMessage(): Promise<void> {
    return this.press('Enter');
  }

  /** Taps the button, option or tab with this text, which an icon may precede. */
  async tap(text: string): Promise<void> {
    this.tapQuickly(text);
    await this.wait();
  }

  /** A tap whose answer nobody waits for. */
  tapQuickly(text: string): void {
    const buttons = [...document.querySelectorAll<HTMLElement>('button, mat-option, [role=tab]')];
    buttons.find(button => textOf(button).endsWith(text))!.click();
  }

  /** Strokes over the form; a slow stroke only scrolls. */
  async swipe(way: number, ms = 100): Promise<void> {
    const form = document.querySelector('form')!;
    for (const [type, clientY, timeStamp] of [
      ['touchstart', 0, 0],
      ['touchend', way, ms],
    ] as const) {
      const touch = new Event(type);
      Object.defineProperties(touch, {
        changedTouches: { value: [{ clientX: 0, clientY }] },
        timeStamp: { value: timeStamp },
      });
      form.dispatchEvent(touch);
    }
    await this.wait();
  }
}
