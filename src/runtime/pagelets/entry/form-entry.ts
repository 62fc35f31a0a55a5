import { Directive, ElementRef, Input, inject, type OnDestroy } from '@angular/core';
import { CommonService } from '@core/common/common-service';
import { later } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { phoneBridge } from '@core/host/phone-shell';
import { FlowMessage } from '@core/records/flow-message';
import { errorText } from '@core/records/reply';
import { AppConfig } from '@core/state/app-config';
import { focusControl } from '@core/input/focus-control';
import {
  FOCUS_ENTRY,
  elementOf,
  focusEntry,
  isAvailable,
  type EntryControl,
  type FormEntries,
} from './entry-control';

/** What an entry knows of itself and its form. */
export interface FormEntryInfo {
  /** The form that the last entry submits. */
  form: { onSubmit(event: Event): unknown };
  host: EntryControl;
  /** The field that this control edits. */
  field: string;
  formEntries: FormEntries;
  /** Empty on the last entry. */
  nextEntryName?: string | null;
}

/**
 * Stands on every input of a form that is filled with scanner and Enter key alone: a complete entry hands the
 * cursor to the next one that can take input, and the last one submits the form.
 */
@Directive({
  selector: '[form-entry]',
  host: {
    '(fakeEntryComplete)': 'onEntryComplete($event)',
    [`(${FOCUS_ENTRY})`]: 'triggerFocus($event)',
    '(focus)': 'selectText()',
    '(pointerdown)': 'isArriving = !hasCursor()',
    '(click)': 'isArriving && selectText()',
  },
})
export class FormEntryDirective implements OnDestroy {
  form!: FormEntryInfo['form'];
  host!: EntryControl;
  field = '';
  nextEntryName?: string | null;
  formEntries: FormEntries = new Map();
  /** A tap brings the cursor here; only the next one sets it between two characters. */
  protected isArriving = false;
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly appConfig = inject(AppConfig);
  private readonly flowService = inject(FlowService);
  private readonly commonService = inject(CommonService);

  @Input() set entryInfo(info: FormEntryInfo) {
    Object.assign(this, info);
    elementOf.set(info.host, this.element);
  }

  /** Entries come and go with what the goods need; Enter must not lead to one that has gone. */
  ngOnDestroy(): void {
    for (const [name, control] of this.formEntries) if (control === this.host) this.formEntries.delete(name);
  }

  onEntryComplete(event: Event): void {
    event.stopPropagation();
    const { autoCommit = false } = (event as CustomEvent<{ autoCommit?: boolean } | null>).detail ?? {};
    if (this.focusNext()) void this.hideKeyboard();
    else if (autoCommit || !this.nextEntryName) this.form.onSubmit(new Event('submit'));
  }

  triggerFocus(event: Event): void {
    event.stopPropagation();
    focusControl(this.host);
    this.selectText();
  }

  /** However the cursor came here, the next scan takes the place of what stands here. */
  protected selectText(): void {
    if (this.host instanceof HTMLInputElement) this.host.select();
  }

  protected hasCursor(): boolean {
    return document.activeElement === this.element;
  }

  /** Hands the cursor on, at once: the next scan may follow without a pause. False when no entry is left. */
  focusNext(): boolean {
    const next = this.findNextEntry();
    return !!next && focusEntry(next);
  }

  /** The first entry behind this one that takes input now. */
  findNextEntry(): HTMLElement | undefined {
    const { nextEntryName } = this;
    if (!nextEntryName) return undefined;
    const behind = [...this.formEntries].filter(([name]) => name >= nextEntryName).sort();
    const next = behind.find(([, control]) => isAvailable(control));
    return next && elementOf.get(next[1]);
  }

  /** The on-screen keyboard of a hand-held would cover the next entry. */
  private async hideKeyboard(): Promise<void> {
    if (!phoneBridge()) return;
    const { activeElement } = document;
    try {
      const hideKeyboard = 'Runtime.pub.crossplatform.keyboard.service:hideKeyboard';
      await this.flowService.doInvocation(hideKeyboard, new FlowMessage(), {}, { runInBackground: true });
    } catch (failure) {
      return void this.commonService.showError(errorText(failure));
    }
    // The shell may take the cursor out of the page when the keyboard has slid away.
    const isLost = () => document.activeElement === document.body;
    later(() => isLost() && (activeElement as HTMLElement).focus(), this.appConfig.minuteDuration);
  }
}
