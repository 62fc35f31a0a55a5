import { OverlayConfig, OverlayContainer, createOverlayRef, type OverlayRef } from '@angular/cdk/overlay';
import { ComponentPortal } from '@angular/cdk/portal';
import {
  DOCUMENT,
  DestroyRef,
  Injectable,
  Injector,
  NgZone,
  inject,
  signal,
  type Signal,
  type Type,
} from '@angular/core';
import { later } from '../events/timing';
import { hostKind } from '../host/phone-shell';
import { AppConfig } from '../state/app-config';
import { loadLate } from '../http/load-late';
import { DIALOG_COMPONENTS } from './dialog-components';
import { leadsAway } from '../input/cursor-target';
import { InputGate } from '../input/input-gate';
import { centred, componentInjector } from './popover';

/** What the loading overlay shows. */
export interface BusyLook {
  isSpinning: Signal<boolean>;
  message: Signal<string>;
}

interface Call {
  /** What it tells the operator, also while further calls run inside it. */
  message?: string;
  /** A dialog opened since the call began: the call waits for the operator, not the other way round. */
  waits?: boolean;
}

/** Quick calls end before anything on the screen changes. */
export const PATIENCE_MS = 200;

/** Overlays lie in the order in which they opened. */
const opensAbove = (overlay: HTMLElement, target: Node): boolean =>
  !!overlay.parentElement?.contains(target) &&
  overlay.compareDocumentPosition(target) === Node.DOCUMENT_POSITION_FOLLOWING;

/** The way out where no page stands yet. It lies where Home was, so a bounce must not press it. */
const logsOut = (target: Node): boolean => target instanceof Element && !!target.closest('[leads-away=exit]');

/**
 * Blocks the page from the start of a call until the last running call has settled. A row of calls shows
 * one overlay without gaps, since it closes two turns after the last.
 */
@Injectable({ providedIn: 'root' })
export class BusyScreen {
  private readonly injector = inject(Injector);
  private readonly config = inject(AppConfig);
  private readonly zone = inject(NgZone);
  private readonly gate = inject(InputGate);
  private readonly overlays = inject(OverlayContainer);
  private readonly root = inject(DOCUMENT).documentElement;
  private readonly calls = new Set<Call>();
  private readonly isSpinning = signal(false);
  private readonly message = signal('');
  private readonly look: BusyLook = { isSpinning: this.isSpinning, message: this.message };
  private close?: () => void;
  /** The turn that closes the overlay when no further call has begun by then. */
  private lastTurn?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.letGo());
  }

  async run<T>(work: () => T | Promise<T>, target: object, message?: string): Promise<T> {
    if (!work || !target) throw new Error('Empty callback is not allowed.');
    const call: Call = { message };
    clearTimeout(this.lastTurn);
    this.calls.add(call);
    this.update();
    try {
      return await Promise.resolve().then(() => work.call(target));
    } finally {
      this.calls.delete(call);
      if (this.blocking().length) this.update();
      else this.closeSoon();
    }
  }

  /** Blocks as a call does, until the function that it returns is called. */
  hold(): () => void {
    const call: Call = {};
    this.calls.add(call);
    this.update();
    return () => this.calls.delete(call) && this.update();
  }

  /** Ends the blocking at once. What still runs goes on unseen. */
  letGo(): void {
    this.calls.clear();
    this.update();
  }

  /** While a dialog asks the operator, the calls behind it neither block nor spin; the dialog's own do. */
  async whileAsking<T>(answer: Promise<T>): Promise<T> {
    const behind = this.blocking();
    const setWaiting = (waits: boolean) => {
      for (const call of behind) call.waits = waits;
      this.gate.noteNewScreen();
      this.update();
    };
    setWaiting(true);
    try {
      return await answer;
    } finally {
      setWaiting(false);
    }
  }

  /** Closes at once if no call runs: for a page that has arrived, no further one is to be waited for. */
  update(): void {
    const calls = this.blocking();
    this.message.set(calls.find(({ message }) => message)?.message ?? '');
    if (calls.length) this.close ??= this.open();
    else {
      this.close?.();
      this.close = undefined;
    }
  }

  /** The next step of a flow begins a turn later, and its call goes on under the same overlay. */
  private closeSoon(): void {
    const close = () => this.close && this.zone.run(() => this.update());
    const aTurnLater = (work: () => unknown) => (this.lastTurn = later(work));
    this.zone.runOutsideAngular(() => aTurnLater(() => aTurnLater(close)));
  }

  /** The outermost first. */
  private blocking(): Call[] {
    return [...this.calls].filter(({ waits }) => !waits);
  }

  /** Most calls are over before there is anything to show: until then the overlay only holds its place in the stack. */
  private open(): () => void {
    const { config } = this;
    const place = Object.assign(document.createElement('div'), {
      className: `loadingOverlay ${config.popoverConfig.panelClass}`,
      hidden: true,
    });
    this.overlays.getContainerElement().append(place);
    const letInputIn = this.gate.close(
      (target, isTyping) =>
        opensAbove(place, target) || (!isTyping && (leadsAway(target) || logsOut(target))),
    );
    let picture: OverlayRef | undefined;
    const timers = [later(() => (picture = this.draw(place)), PATIENCE_MS)];
    if (hostKind() === 'phone-shell')
      timers.push(later(() => this.isSpinning.set(false), config.normalDuration));
    return () => {
      timers.forEach(clearTimeout);
      this.showWorking(false);
      letInputIn();
      picture?.dispose();
      place.remove();
    };
  }

  private draw(place: HTMLElement): OverlayRef {
    const { injector, config } = this;
    this.showWorking(true);
    const overlay = createOverlayRef(
      injector,
      new OverlayConfig({
        ...config.popoverConfig,
        panelClass: ['loadingOverlay', config.popoverConfig.panelClass],
        // It is the gate that keeps taps from the page.
        hasBackdrop: false,
        positionStrategy: centred(injector),
      }),
    );
    const attach = (type: Type<unknown>) => {
      if (!place.isConnected) return;
      overlay.attach(new ComponentPortal(type, null, componentInjector(injector, this.look)));
      // What has opened meanwhile stays above it.
      place.before(overlay.hostElement);
    };
    const components = injector.get(DIALOG_COMPONENTS, null);
    // Without its ring the page only fades.
    if (components) loadLate(components.LoadingOverlay).then(attach, () => undefined);
    return overlay;
  }

  private showWorking(isWorking: boolean): void {
    this.isSpinning.set(isWorking);
    this.root.classList.toggle('working', isWorking);
  }
}
