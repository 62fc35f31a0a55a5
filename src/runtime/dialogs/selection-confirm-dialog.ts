/*
 * Lets the operator search a list of options and mark one or several. The marks are kept as a set
 * of option values apart from the shown list, so a search changes what is visible without touching
 * them. The computed flags look at both, and OK answers from the options shown at that moment.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { HelperBase } from '@core/pages/helper-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import type { SelectionOption, SelectionSettings } from '@core/records/selection';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrame, okAndCancel } from './dialog-frame';
import { SelectionSearch } from '@core/texts/selection-search';

export interface SelectionDialogData {
  title: string;
  options: readonly SelectionOption[];
  settings?: SelectionSettings;
}

/** Asks for one option, or several, from a list that can be searched. */
@RuntimeMixin
@Component({
  selector: 'selection-confirm-dialog',
  imports: [DialogFrame, MatIcon, TranslatePipe],
  host: { '[style]': 'settings.styles' },
  templateUrl: './selection-confirm-dialog.html',
  styleUrl: './selection/option-rows.scss',
})
export class SelectionConfirmDialog extends HelperBase {
  readonly data = inject<SelectionDialogData>(MAT_DIALOG_DATA);
  readonly settings = this.data.settings ?? {};
  private readonly dialog = inject(MatDialogRef);
  private readonly search = new SelectionSearch(this.data.options);

  /** What the search leaves of the options. */
  readonly shown = signal(this.data.options);
  private readonly marked = signal<ReadonlySet<unknown>>(
    new Set(this.markedAtStart().map(({ value }) => value)),
  );
  readonly hasSelection = computed(() => this.shown().some(option => this.isMarked(option)));
  /**
   * An empty search result counts as not all selected; without hasSelection, every would be true
   * for an empty list.
   */
  readonly isAllSelected = computed(
    () => this.hasSelection() && this.shown().every(option => this.isMarked(option)),
  );

  readonly actions = okAndCancel(
    () => this.doSubmit(),
    () => this.dialog.close(null),
  );

  set filterString(text: string) {
    this.shown.set(this.search.find(text));
  }

  isMarked({ value }: SelectionOption): boolean {
    return this.marked().has(value);
  }

  /**
   * In a multiple choice a second pick takes the mark away; in a single choice it leaves the
   * option marked.
   */
  pick({ value }: SelectionOption): void {
    if (this.settings.multiple) this.mark([value], !this.marked().has(value));
    else this.marked.set(new Set([value]));
  }

  selectAll(isMarked: boolean): void {
    this.mark(
      this.shown().map(({ value }) => value),
      isMarked,
    );
  }

  /**
   * A multiple choice answers with all shown options, marked or not, after writing the selected
   * flag on the caller's own records. With nothing marked and optional unset, OK does nothing and
   * the dialog stays open.
   */
  doSubmit(): void {
    const { multiple, optional } = this.settings;
    if (!multiple) {
      const [picked] = this.marked();
      if (picked != null) this.dialog.close(this.shown().find(({ value }) => value === picked));
    } else if (this.hasSelection() || optional) {
      for (const option of this.shown()) option.selected = this.isMarked(option);
      this.dialog.close(this.shown());
    }
  }

  /**
   * A single choice starts with the first preselected option, or else with the first of the list;
   * an empty list gives no mark. This runs while the fields are being set up, so data and settings
   * must be declared before marked.
   */
  private markedAtStart(): readonly SelectionOption[] {
    const { options } = this.data;
    const selected = options.filter(({ selected }) => selected);
    return this.settings.multiple ? selected : [...selected, ...options].slice(0, 1);
  }

  /**
   * With 1 and 2 marked, marking [2, 3] gives 1, 2, 3 and unmarking them leaves 1. A new set is
   * made each time, because a signal does not notice a change inside the old one.
   */
  private mark(values: unknown[], isMarked: boolean): void {
    const others = [...this.marked()].filter(value => !values.includes(value));
    this.marked.set(new Set(isMarked ? [...others, ...values] : others));
  }
}
