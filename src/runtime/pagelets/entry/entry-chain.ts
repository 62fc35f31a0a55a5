import { DestroyRef, Directive, ElementRef, Input, inject, output } from '@angular/core';
import { CommonService } from '@core/common/common-service';
import { Cursor } from '@core/input/cursor';
import { Scans } from '@core/input/scans';
import { FailureTexts } from '@core/texts/failure-texts';
import type { Complaint } from './entry';
import type { FormEntryDirective } from './form-entry';

/** A complaint in words of its own. Without a field the cursor stays where it is. */
export interface Objection {
  /** A failure, or its key alone. Several are shown one after the other, until the operator goes on. */
  reason: unknown;
  field?: string;
}

/**
 * The entries of one form, filled with scanner and Enter key alone: a complete entry hands the cursor to the next one
 * on the screen, and the last one finishes the form. It stands around the entries, or is a host directive of their
 * pagelet.
 */
@Directive({ selector: '[entry-chain]', exportAs: 'entryChain', host: { '(input)': 'onInput()' } })
export class EntryChain {
  /** Lets an entry finish the form when all entries behind it are locked. */
  @Input() autoCommit = true;
  /** The last entry is complete. */
  readonly finished = output();
  readonly formEntries = new Set<FormEntryDirective>();
  private complaint?: object;
  private isSubmitting = false;
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly cursor = inject(Cursor);
  private readonly scans = inject(Scans);
  private readonly commonService = inject(CommonService);
  private readonly failureTexts = inject(FailureTexts);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    this.destroyRef.onDestroy(() => this.endComplaint());
  }

  /** All entries, in the order of the screen. */
  get entries(): FormEntryDirective[] {
    return [...this.formEntries].sort((a, b) =>
      a.element.compareDocumentPosition(b.element) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1,
    );
  }

  /** The entries that take input now. */
  get availableEntries(): FormEntryDirective[] {
    return this.entries.filter(({ isAvailable }) => isAvailable);
  }

  /**
   * Once the form is drawn, the cursor stands in its first entry that takes input, or in that of the field. Where none
   * does, the form only shows something, and Enter goes on.
   */
  start(field?: string): void {
    const submitButton = () => this.element.querySelector<HTMLElement>('.form-actions button');
    this.cursor.moveTo(() => {
      const first = this.entryOf(field);
      // Enter would submit what is offered there, and nobody has read yet.
      const isOffered = !first?.entriesBehind.length && !!(first?.element as HTMLInputElement)?.value;
      first?.element.toggleAttribute('acts-at-once', isOffered);
      return this.availableEntries.length ? first : submitButton();
    });
  }

  /**
   * Runs a submit on a whole scan or none of it, and one at a time. It closes the toast of the last one and does not
   * wait for it: the operator has corrected something.
   */
  submit(pass: () => unknown): void {
    this.cursor.afterScan(async () => {
      if (this.isSubmitting || this.destroyRef.destroyed) return;
      this.complaint = undefined;
      this.commonService.dismissToast();
      this.isSubmitting = true;
      try {
        await pass();
      } finally {
        this.isSubmitting = false;
      }
    });
  }

  /**
   * Says what is wrong and where. The cursor is there at once, and again when the toast has been read; when the
   * operator fills something in, the toast goes.
   */
  complain(fault: Complaint | Objection): void {
    if (this.destroyRef.destroyed) return;
    if ('errors' in fault) for (const entry of this.formEntries) entry.checked.emit();
    this.pointAt(fault.field);
    this.cursor.selectText();
    const texts =
      'errors' in fault
        ? [this.textOf(fault)]
        : [fault.reason].flat().map(reason => this.failureTexts.textOf(reason));
    void this.say(texts, fault.field);
  }

  /** A label that is read twice takes away no message: nothing has been filled in. */
  protected onInput(): void {
    this.cursor.afterScan(() => this.scans.code?.isDead || this.endComplaint());
  }

  /** The operator goes on: what was wrong is of no interest any more. */
  endComplaint(): void {
    if (this.complaint) this.commonService.dismissToast();
    this.complaint = undefined;
  }

  textOf({ errors }: Complaint): string {
    return this.commonService.translateValidationError(errors).join(',');
  }

  private async say(texts: readonly string[], field?: string): Promise<void> {
    const complaint = (this.complaint = {});
    for (const text of texts) {
      await this.commonService.showTranslatedError(text);
      if (this.complaint !== complaint) return;
    }
    this.complaint = undefined;
    // He may have closed the list of that entry meanwhile.
    if (!this.hasCursor(field, ':focus')) this.pointAt(field);
  }

  /** Brings the cursor to the entry of a field, of which there may be two. A list opens, also where it had the cursor. */
  pointAt(field?: string): void {
    if (field && !this.hasCursor(field, 'input:focus')) this.cursor.moveTo(this.entryOf(field));
  }

  private hasCursor(field: string | undefined, how: string): boolean {
    return this.entries.some(entry => entry.field === field && entry.element.matches(how));
  }

  private entryOf(field?: string): FormEntryDirective | undefined {
    return this.availableEntries.find(entry => !field || entry.field === field);
  }
}
