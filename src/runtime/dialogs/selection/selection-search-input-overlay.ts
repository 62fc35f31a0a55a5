/*
 * Sends what is typed through the caller's $options and shows the options that come back, from
 * which one or several can be chosen. The choice is held in selectionCtrl as values, apart from
 * the options shown, so it outlasts a new search. Choosing, selecting all and moving down from the
 * search box all end in select, which stores the value and sends the tooltips away. The inherited
 * close answers with that value.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { COMPOSITION_BUFFER_MODE, FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import type { SearchOption, SelectionSearchData } from '@core/dialogs/dialog-data';
import { Cursor } from '@core/input/cursor';
import { AppState } from '@core/state/app-state';
import { DialogFrame } from '../dialog-frame';
import { AttributeListDirective } from './attribute-list';
import { HtmlTooltipDirective } from './html-tooltip';
import { InputOverlay } from './input-overlay';

/** A choice among the options that the caller's filter finds for what is typed. */
@Component({
  selector: 'selection-search-input-overlay',
  imports: [
    AttributeListDirective,
    DialogFrame,
    HtmlTooltipDirective,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  // A composed word filters while it is written.
  providers: [{ provide: COMPOSITION_BUFFER_MODE, useValue: false }],
  templateUrl: './selection-search-input-overlay.html',
  styleUrl: './option-rows.scss',
  styles: `
    // The popover keeps its size and place while the list grows and shrinks.
    .options {
      height: 240px;
      overflow: hidden auto;
    }

    .search:has(button) {
      padding-right: 4px;
    }

    p {
      margin: 20px 16px;
    }

    ::placeholder {
      color: inherit;
      font-weight: 500;
    }
  `,
})
export class SelectionSearchInputOverlay extends InputOverlay<SelectionSearchData> {
  readonly multiple = !!this.data.settings?.multiple;
  readonly enableSelectAll = !!this.data.settings?.enableSelectAll;
  /** A value, or a list of them for a multiple choice; null until the operator has chosen something. */
  readonly selectionCtrl = new FormControl<unknown>(null);
  readonly filteringCtrl = new FormControl('', { nonNullable: true });
  readonly searching = signal(false);
  readonly options = signal<readonly SearchOption[]>([]);
  protected readonly tooltips = inject(AppState).tooltipExclusiveSubject;
  private readonly cursor = inject(Cursor);

  constructor() {
    super();
    // The search counts as running as soon as a text passes, before the caller's filter works on
    // it. This happens only while something subscribes, so without $options the flag stays false.
    const texts = this.filteringCtrl.valueChanges.pipe(tap(() => this.searching.set(true)));
    this.data.$options
      ?.apply(texts)
      .pipe(takeUntilDestroyed())
      .subscribe({
        next: options => {
          this.options.set(options ?? []);
          this.searching.set(false);
        },
        // The options found last stay on the screen; only the sign of a running search goes.
        error: () => this.searching.set(false),
      });
  }

  /**
   * In a multiple choice, null means that nothing was ever touched and OK does not answer. Marking
   * an option and unmarking it again leaves an empty list, which OK does answer with.
   */
  protected get answer(): unknown {
    return this.selectionCtrl.value;
  }

  protected get isAllChosen(): boolean {
    // The length is checked because every is true for an empty list.
    return this.options().length > 0 && this.options().every(option => this.isChosen(option));
  }

  hideTooltip(): void {
    this.tooltips.next(null);
  }

  /** Marks the options that are shown; what the search hides keeps its mark. */
  toggleSelectAll(isChosen: boolean): void {
    this.mark(this.options(), isChosen);
  }

  /**
   * Values are compared by identity, so an option whose value is an object stays marked only if
   * the next search returns the same object.
   */
  protected isChosen({ value }: SearchOption): boolean {
    return this.chosen.includes(value);
  }

  protected choose(option: SearchOption): void {
    if (this.multiple) this.mark([option], !this.isChosen(option));
    else this.select(option.value);
  }

  /** The arrow leads from the search box to the first match; a single choice goes with the cursor. */
  protected goDown(list: HTMLElement, key: Event): void {
    const [first] = this.options();
    // With no match the key keeps its usual effect and the cursor stays in the search box.
    if (!first) return;
    key.preventDefault();
    if (!this.multiple) this.choose(first);
    this.cursor.moveTo(list.querySelector('input'));
  }

  /**
   * OK, Cancel and Escape all pass through here, so no tooltip of an option outlives the popover.
   */
  protected override leave(answer: unknown): void {
    this.hideTooltip();
    super.leave(answer);
  }

  /**
   * Gives the choice as a list in both modes, so that isChosen and mark need not tell them apart.
   */
  private get chosen(): unknown[] {
    const { value } = this.selectionCtrl;
    return this.multiple ? ((value as unknown[] | null) ?? []) : [value];
  }

  /**
   * With 1 and 2 chosen and only 2 and 3 shown, marking all gives [1, 2, 3] and unmarking all
   * gives [1]. Taking the values out before adding them keeps 2 from standing there twice.
   */
  private mark(options: readonly SearchOption[], isChosen: boolean): void {
    const values = options.map(({ value }) => value);
    const others = this.chosen.filter(value => !values.includes(value));
    this.select(isChosen ? [...others, ...values] : others);
  }

  private select(value: unknown): void {
    this.selectionCtrl.setValue(value);
    this.hideTooltip();
  }
}
