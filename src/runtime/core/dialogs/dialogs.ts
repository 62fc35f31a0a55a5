import type { ComponentType, OverlayConfig, OverlayRef, ScrollStrategy } from '@angular/cdk/overlay';
import {
  DOCUMENT,
  Injectable,
  Injector,
  NgZone,
  TemplateRef,
  inject,
  type Type,
  type ViewContainerRef,
} from '@angular/core';
import type { MatDialogConfig, MatDialogRef } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { omit } from 'es-toolkit/object';
import { Subject, firstValueFrom, from, ignoreElements, takeUntil, tap, type Observable } from 'rxjs';
import { loadLate } from '../http/load-late';
import { InputGate, ignoreTaps } from '../input/input-gate';
import { Scans, UNSEEN_MS } from '../input/scans';
import { errorText } from '../records/reply';
import type { Selected, SelectionOption, SelectionSettings } from '../records/selection';
import { pageInfo } from '../registry/markers';
import { AppConfig } from '../state/app-config';
import { FailureTexts } from '../texts/failure-texts';
import { BusyScreen } from './busy-screen';
import { DIALOG_COMPONENTS, rareDialogs, type DialogName } from './dialog-components';
import type { DialogKit } from './dialog-kit';
import {
  attachPopover,
  beside,
  centred,
  centredBelow,
  componentInjector,
  type OverlayContext,
  type PopoverPositions,
} from './popover';

export type Classes = string | readonly string[] | null | undefined;

/** The caller's classes first, each once. */
export const classList = (...classes: Classes[]): string[] => [
  ...new Set(classes.flat().filter((name): name is string => !!name)),
];

/** What a toast shows. */
export interface ToastData {
  /** The oldest first. */
  texts: string[];
  isError: boolean;
  /** Nothing in it is new: it only says less. */
  isRest?: boolean;
}

const loadKit = () => import('./dialog-kit');

const ignoreTapsOnPage = () => ignoreTaps(document.querySelector('app-root'));

/** What is in, what is not, what nobody knows, and that labels are missing. More would cover the form. */
const TOAST_LINES = 4;

/** Nobody who is busy with something else has read the news before. */
const NEWS_MS = 2500;

interface ToastLine {
  text: string;
  /** Why, where the text says more than that. */
  reason?: string;
  isError?: boolean;
  /** News stay until then, whatever the operator does: he is at other work by now. */
  newsUntil?: number;
}

/** By what they are about. */
type ToastLines = Map<unknown, ToastLine>;

/**
 * Opens every dialog, popover, sheet and toast. A new kind is one more opener here and its component in the
 * table behind `DIALOG_COMPONENTS`.
 */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  readonly #injector = inject(Injector);
  readonly #config = inject(AppConfig);
  readonly #translator = inject(TranslateService);
  readonly #failureTexts = inject(FailureTexts);
  readonly #busyScreen = inject(BusyScreen);
  readonly #gate = inject(InputGate);
  readonly #root = inject(DOCUMENT).documentElement;
  readonly #left = new Subject<void>();
  /** The toast on screen. */
  #standing?: ToastLines;
  /** When it came; or went, where none is. */
  #toastAt = -Infinity;

  constructor() {
    const zone = inject(NgZone);
    const scans = inject(Scans);
    scans.lost.subscribe(code => {
      // Beside the work it may be a password.
      const numbers = document.querySelector('[work-page]') ? code : '•••';
      const text = this.#textOf('Not taken: {{numbers}}', { numbers });
      // It is about his latest scan, and settled by the next.
      const newsUntil = performance.now() + UNSEEN_MS;
      zone.run(() => void this.#say({ text, isError: true, newsUntil }, scans));
    });
    // Whoever fills something in goes on, but not a label that nothing has taken.
    const goOn = () =>
      scans.isArriving || scans.code?.isDead || this.#isFresh(performance.now()) || this.dismissToast();
    this.#root.addEventListener('input', goOn, true);
    scans.ended.subscribe(goOn);
  }

  /** The services behind dialogs, toasts and sheets; absent until the first use or `preloadDialogs`. */
  dialogKit?: DialogKit;

  /** Loads in idle time what the start has left out, so that no dialog waits for it later. */
  async preloadDialogs(): Promise<void> {
    await Promise.all([
      this.#loadKit(),
      ...Object.values(omit(this.#injector.get(DIALOG_COMPONENTS), rareDialogs)).map(loadLate),
    ]);
  }

  // Dialogs

  showAlert(title: string, text: string, params?: object): Promise<boolean> {
    const data = { message: this.#textOf(text, params), showAlert: true };
    return this.#ask('BasicConfirmDialog', title, data, { panelClass: ['modalDialog', 'alertDialog'] });
  }

  showBasicConfirm(
    title: string,
    text: string,
    params?: object,
    extra?: { OKText?: string; CancelText?: string },
  ): Promise<boolean> {
    return this.#ask('BasicConfirmDialog', title, { message: this.#textOf(text, params), ...extra });
  }

  /** Hosts a component or template; `extra` holds its `body` and, with `isolate`, lets OK close the dialog. */
  showBasicConfirmModal<R = unknown>(
    content: Type<unknown> | TemplateRef<unknown>,
    title: string,
    extra?: object,
  ): Promise<R> {
    const hosted = content instanceof TemplateRef ? { contentTemplate: content } : { componentType: content };
    return this.#ask('BasicConfirmModalDialog', title, { ...hosted, ...extra }, { maxWidth: '100vw' });
  }

  /** Gives the picked option, the list of options for a multiple choice, or null for Cancel. */
  showSelectionConfirm<O extends SelectionOption, S extends SelectionSettings>(
    title: string,
    options: readonly O[],
    settings?: S,
    dialogConfig: MatDialogConfig = {},
  ): Promise<Selected<O, S>> {
    const panelClass = classList(dialogConfig.panelClass, 'selectionModalDialog');
    return this.#ask('SelectionConfirmDialog', title, { options, settings }, { ...dialogConfig, panelClass });
  }

  /** Opens any other component as a modal dialog. A page brings the cursor to its first entry by itself. */
  showModal<R = unknown>(component: Type<unknown>, title: string, extra?: object): Promise<R> {
    return this.#ask(component, title, extra, pageInfo(component) && { autoFocus: 'dialog' });
  }

  // Popovers and sheets

  openPopover<T = unknown>(
    component: Type<unknown>,
    data: object,
    panelClass: Classes = 'popoverOverlay',
    origin?: Element | null,
    viewContainer?: ViewContainerRef | null,
    positions?: PopoverPositions,
    overlayConfig?: OverlayConfig,
  ): Promise<T> {
    const injector = this.#injector;
    const base: OverlayConfig = {
      ...this.#config.popoverConfig,
      positionStrategy: origin ? beside(injector, origin, positions) : centred(injector),
      ...overlayConfig,
    };
    const context = attachPopover<T>(
      injector,
      component,
      data as Partial<OverlayContext<T>>,
      { ...base, panelClass: classList(panelClass, base.panelClass) },
      viewContainer,
    );
    this.#gate.noteNewScreen();
    const left = this.#left.pipe(tap(() => context.overlayRef.dispose()));
    return firstValueFrom(context.overlayEmitter.pipe(takeUntil(left)), { defaultValue: undefined as T });
  }

  openCommonInputPopover<T = unknown>(
    component: Type<unknown>,
    panelClass: Classes,
    origin: Element | null | undefined,
    viewContainer: ViewContainerRef | null | undefined,
    data: object,
    positions?: PopoverPositions,
    overlayConfig?: OverlayConfig,
  ): Promise<T> {
    const classes = classList(panelClass, 'commonInputPopoverOverlay');
    return this.openPopover(component, data, classes, origin, viewContainer, positions, overlayConfig);
  }

  /** Shows the filter form of a column under its header; settles when it has closed. */
  async openFilterPopover(origin: Element, viewContainer: ViewContainerRef, data: object): Promise<void> {
    const component = await this.#componentOf('FilterPopover');
    await this.openPopover(component, data, ['popoverOverlay', 'dark'], origin, viewContainer, centredBelow);
  }

  openOverlayDialog<T = unknown>(
    component: Type<unknown>,
    viewContainer: ViewContainerRef | null | undefined,
    data: object,
  ): Promise<T> {
    return this.openPopover(component, data, null, null, viewContainer, undefined, {
      panelClass: 'popoverDialog',
    });
  }

  /** Runs `work` on `target` while the page takes neither taps nor keys; gives its result or failure. */
  showLoading<T>(work: () => T | Promise<T>, target: object, message?: string): Promise<T> {
    return this.#busyScreen.run(work, target, message);
  }

  /**
   * The operator has left the running work behind: the page is free again at once, and no question of that
   * work stays on it, where an answer would do nothing.
   */
  letGo(): void {
    this.#busyScreen.letGo();
    this.dialogKit?.dialog.closeAll();
    this.dialogKit?.bottomSheet.dismiss();
    this.#left.next();
  }

  /** Shows the progress reported under a correlation id; true at 100 percent. */
  async showProgressSpinner(correlationId: string, options?: { maxWaitTimeout?: number }): Promise<true> {
    const component = await this.#componentOf('ProgressSpinner');
    return this.openPopover(component, { correlationId, options }, 'loadingOverlay');
  }

  /**
   * Runs `work` beside the spinner, which listens before the work begins and tells by itself what the reports say.
   * Work that fails to begin takes the spinner away.
   */
  async showProgress<T>(
    work: () => T | Promise<T>,
    correlationId: string,
    options?: { maxWaitTimeout?: number },
  ): Promise<T> {
    const component = await this.#componentOf('ProgressSpinner');
    const data: Partial<OverlayContext> & Record<string, unknown> = { correlationId, options };
    this.openPopover(component, data, 'loadingOverlay').catch(() => undefined);
    try {
      return await work();
    } catch (failure) {
      data.overlayEmitter!.complete();
      data.overlayRef!.dispose();
      throw failure;
    }
  }

  async openTemplateBottomSheet<R = unknown>(data: object): Promise<R> {
    const [{ bottomSheet }, component] = await Promise.all([
      this.#loadKit(),
      this.#componentOf('TemplateBottomSheet'),
    ]);
    return this.#busyScreen.whileAsking(
      firstValueFrom(
        bottomSheet.open(component, { data, ariaLabel: this.#textOf('Actions') }).afterDismissed(),
      ),
    );
  }

  /** Gives a component that is created outside any page's markup its data record. */
  createComponentInjector(data: object): Injector {
    return componentInjector(this.#injector, data);
  }

  // Toasts. Each settles when it is gone: by its button, by its time, or by the next one.

  /** Takes a failure, or a key alone. */
  showError(failure: unknown, params?: object): Promise<void> {
    return this.#say({ ...this.#inWords(failure, params), isError: true });
  }

  /** For a text that is in the operator's language already. */
  showTranslatedError(error: unknown): Promise<void> {
    return this.#say({ text: errorText(error), isError: true });
  }

  /** As `showError`, at once; the stream completes without a value when the toast is gone. */
  showObservableError(failure: unknown): Observable<never> {
    return from(this.showError(failure)).pipe(ignoreElements());
  }

  showInfo(key: string, params?: object): Promise<void> {
    return this.#say({ text: this.#textOf(key, params) });
  }

  /**
   * What has become of earlier work. It holds whatever the operator does next, and goes along to the next page, until he
   * can have read it. It takes the place of a line `about` the same thing; by default that is one with the same text.
   */
  showNews(key: string, params?: object, isError = false, about?: object): Promise<void> {
    const newsUntil = performance.now() + NEWS_MS;
    return this.#say({ ...this.#inWords(key, params), isError, newsUntil }, about);
  }

  /** The operator goes on: what was wrong before is settled, but not the news that he cannot have read yet. */
  dismissToast(): void {
    const standing = [...(this.#standing ?? [])];
    const news = standing.filter(([, { newsUntil = 0 }]) => newsUntil > performance.now());
    if (news.length && news.length === standing.length) return;
    this.#closeToast();
    if (news.length) void this.#toast(news, true);
  }

  #closeToast(): void {
    if (this.#standing) this.#toastAt = performance.now();
    this.#standing = undefined;
    this.#root.classList.remove('error-shown');
    this.dialogKit?.snackBar.dismiss();
  }

  #inWords(failure: unknown, params?: object): ToastLine {
    const reason = params && 'reason' in params ? this.#failureTexts.textOf(params.reason) : undefined;
    return { text: this.#failureTexts.textOf(failure, params), reason };
  }

  #isFresh(now: number): boolean {
    return now - this.#toastAt < UNSEEN_MS;
  }

  /** The operator has read what stands here, unless it has only just come. False when nothing does. */
  #answer(now: number): boolean {
    const isFresh = this.#isFresh(now);
    const isThere = !!this.#standing;
    if (isThere && !isFresh) this.#closeToast();
    return isThere || isFresh;
  }

  #say(line: ToastLine, about: unknown = line.text): Promise<void> {
    this.#gate.noteMessage(at => this.#answer(at));
    return this.#toast([[about, line]]);
  }

  /** A toast takes over what the one before it still says: of two failures in a row, both must be read. */
  async #toast(added: [about: unknown, line: ToastLine][], isRest = false): Promise<void> {
    const { toastConfig, errorDuration, infoDuration } = this.#config;
    const [{ snackBar }, component] = await Promise.all([this.#loadKit(), this.#componentOf('Toast')]);
    const all = [...new Map([...(this.#standing ?? []), ...added])];
    // A bare reason takes no room beside a line that gives it.
    const telling = all.filter(
      ([, { text }]) => !all.some(([, other]) => other.text !== text && other.reason === text),
    );
    const lines: ToastLines = (this.#standing = new Map(telling.slice(-TOAST_LINES)));
    const isError = [...lines.values()].some(line => line.isError);
    const data: ToastData = { texts: [...lines.values()].map(({ text }) => text), isError, isRest };
    const [panelClass, duration] = isError ? ['errorToast', errorDuration] : ['infoToast', infoDuration];
    const toast = snackBar.openFromComponent(component, { ...toastConfig, panelClass, duration, data });
    // Red has the screen to itself.
    this.#root.classList.toggle('error-shown', isError);
    if (isError) ignoreTapsOnPage();
    this.#toastAt = performance.now();
    const { dismissedByAction } = await firstValueFrom(toast.afterDismissed());
    if (this.#standing !== lines) return;
    this.#closeToast();
    // Also where it has only lain over the page, he may just have reached for it.
    if (!dismissedByAction) ignoreTapsOnPage();
  }

  /** Opens a modal dialog with a translated title; it closes through its own buttons only. */
  async #ask<R>(
    component: DialogName | Type<unknown>,
    title: string,
    data?: object,
    config?: MatDialogConfig,
  ): Promise<R> {
    return (await this.openModal<R>(component, { title: this.#textOf(title), ...data }, config)).answer;
  }

  /** For the openers of other groups: settles as soon as the dialog is there. One that fails to open says so. */
  async openModal<R>(
    component: DialogName | Type<unknown> | Promise<Type<unknown>>,
    data: { title?: string },
    config?: MatDialogConfig,
  ): Promise<{ opened: MatDialogRef<unknown>; answer: Promise<R> }> {
    let pane: OverlayRef | undefined;
    try {
      const [{ dialog, overlay }, type] = await Promise.all([
        this.#loadKit(),
        typeof component === 'string' ? this.#componentOf(component) : component,
      ]);
      // Only the scroll strategy hears of the overlay before the component is made, which may throw.
      const scrollStrategy: ScrollStrategy = overlay.scrollStrategies.block();
      scrollStrategy.attach = attached => (pane = attached);
      const opened = dialog.open(type as ComponentType<unknown>, {
        ...this.#config.modalDialogConfig,
        // The next key belongs to the dialog, also while it still fades in.
        delayFocusTrap: false,
        ariaLabel: this.#textOf(data.title),
        data,
        ...config,
        scrollStrategy,
      });
      return { opened, answer: this.#busyScreen.whileAsking<R>(firstValueFrom(opened.afterClosed())) };
    } catch (failure) {
      pane?.dispose();
      void this.showError(failure);
      throw failure;
    }
  }

  #textOf(key?: string, params?: object): string {
    return key ? this.#translator.instant(key, params) : '';
  }

  #componentOf(name: DialogName): Promise<Type<unknown>> {
    return loadLate(this.#injector.get(DIALOG_COMPONENTS)[name]);
  }

  async #loadKit(): Promise<DialogKit> {
    return (this.dialogKit ??= (await loadLate(loadKit)).dialogKit(this.#injector));
  }
}
