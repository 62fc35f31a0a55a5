import { Directive, ElementRef, Input, inject, output, type OnDestroy } from '@angular/core';
import { MatDatepicker } from '@angular/material/datepicker';
import { CommonService } from '@core/common/common-service';
import { beforeNextKey, later } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { phoneBridge } from '@core/host/phone-shell';
import { Cursor } from '@core/input/cursor';
import { MISSING, UNAVAILABLE } from '@core/input/cursor-target';
import { FlowMessage } from '@core/records/flow-message';
import { AppConfig } from '@core/state/app-config';
import { EntryChain } from './entry-chain';

/**
 * Makes a control a link of the `EntryChain` around it: `<input form-entry="lot">`. Enter completes an input; other
 * controls call `onEntryComplete` when the operator has chosen. Outside a chain it only reports `completed`.
 */
@Directive({
  selector: '[form-entry]',
  exportAs: 'formEntry',
  host: { 'form-entry': '', '(keydown.enter)': 'onEnter($event)' },
})
export class FormEntryDirective implements OnDestroy {
  /** The field that this control edits. */
  @Input('form-entry') field = '';
  @Input() expects: (text: string) => boolean = () => false;
  /** Comes before the cursor moves on. */
  readonly completed = output();
  /** The operator wanted to submit: what is wrong shows from now on. */
  readonly checked = output();
  readonly element: HTMLElement = inject(ElementRef).nativeElement;
  /** Opens the choice of a list or a calendar when the cursor is led here. */
  open?: () => void;
  private readonly cursor = inject(Cursor);
  private readonly chain = inject(EntryChain, { optional: true });
  private readonly calendar = inject(MatDatepicker, { self: true, optional: true });
  private readonly appConfig = inject(AppConfig);
  private readonly flowService = inject(FlowService);
  private readonly commonService = inject(CommonService);

  constructor() {
    this.chain?.formEntries.add(this);
    const { calendar } = this;
    if (!calendar) return;
    this.open = () => calendar.open();
    // It would take the cursor back late, from the entry that its day has led to.
    calendar.restoreFocus = false;
    calendar.closedStream.subscribe(() =>
      this.cursor.moveTo(calendar.datepickerInput.getConnectedOverlayOrigin()),
    );
  }

  get isAvailable(): boolean {
    const { element, calendar } = this;
    if (calendar) return !calendar.disabled;
    const boxes = [...element.querySelectorAll('input')];
    return !element.matches(UNAVAILABLE) && (!boxes.length || boxes.some(box => !box.disabled));
  }

  /** Entries come and go with what the goods need; Enter must not lead to one that has gone. */
  ngOnDestroy(): void {
    this.chain?.formEntries.delete(this);
  }

  /** A list first closes and takes the cursor back, but the next scan may already be on its way. */
  onEntryComplete(): void {
    this.chain?.endComplaint();
    this.completed.emit();
    beforeNextKey(() => this.leadOn());
  }

  /** The entries behind this one that take input now. */
  get entriesBehind(): FormEntryDirective[] {
    const entries = this.chain?.entries ?? [];
    return entries.slice(entries.indexOf(this) + 1).filter(({ isAvailable }) => isAvailable);
  }

  protected onEnter(event: Event): void {
    if (!(event.target instanceof HTMLInputElement)) return;
    if (this.chain) {
      event.stopPropagation();
      event.preventDefault();
    }
    // Whatever comes of this Enter, or of its release, the next scan must not join the text.
    this.cursor.selectText();
    this.onEntryComplete();
  }

  /** Hands the cursor to the next entry, or finishes the form. */
  leadOn(): void {
    const { chain } = this;
    if (!chain?.formEntries.has(this)) return;
    const [next] = this.entriesBehind;
    if (next) {
      this.cursor.moveTo(next);
      void this.hideKeyboard(next);
    } else if (chain.autoCommit || chain.entries.at(-1) === this) chain.finished.emit();
  }

  /** The other entries that expect this very code. */
  entriesFor(text: string): FormEntryDirective[] {
    return this.chain?.availableEntries.filter(entry => entry !== this && entry.expects(text)) ?? [];
  }

  /** The first entry before this one that still misses what it requires. */
  get missedBefore(): FormEntryDirective | undefined {
    const entries = this.chain?.entries ?? [];
    return entries.slice(0, entries.indexOf(this)).find(({ element }) => element.matches(MISSING));
  }

  askForMissed(): void {
    const { chain, missedBefore } = this;
    if (missedBefore) chain!.complain({ field: missedBefore.field, errors: { required: true } });
  }

  /** The on-screen keyboard of a hand-held would cover the next entry. */
  private async hideKeyboard({ element }: FormEntryDirective): Promise<void> {
    if (!phoneBridge()) return;
    try {
      const hideKeyboard = 'Runtime.pub.crossplatform.keyboard.service:hideKeyboard';
      await this.flowService.doInvocation(hideKeyboard, new FlowMessage(), {}, { runInBackground: true });
    } catch (failure) {
      return void this.commonService.showError(failure);
    }
    // The shell may take the cursor out of the page when the keyboard has slid away.
    const isLost = () => document.activeElement === document.body;
    // eslint-disable-next-line no-restricted-syntax -- the shell gives no sign when that has happened
    later(() => isLost() && this.cursor.moveTo(element), this.appConfig.minuteDuration);
  }
}
