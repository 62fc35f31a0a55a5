import { Component, inject, input, output, viewChild, type DoCheck } from '@angular/core';
import { FormControl, ReactiveFormsModule, type ValidationErrors } from '@angular/forms';
import { MATERIAL_ANIMATIONS, type ErrorStateMatcher } from '@angular/material/core';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { later } from '@core/events/timing';
import { Cursor } from '@core/input/cursor';
import { isTypedOver } from '@core/input/cursor-target';
import type { OpenRecord } from '@core/records/open';
import { DeclareDirective } from '@core/widgets/declare';
import { CalendarButton } from './calendar-button';
import { answerOf, faultsOf, optionsOf, type Entry, type EntryOption } from './entry';
import { kindOf } from './entry-kinds';
import { EntryValue } from './entry-value';
import { FormEntryDirective } from './form-entry';
import { SelectEntry } from './select-entry';

let entries = 0;

/**
 * One entry: text, a number, a date or a choice under its caption. It shows and changes its field of `values`, which
 * is right at every moment, drawn or not. Within an `EntryChain`, Enter leads on. It is a target for `Cursor.moveTo`.
 */
@Component({
  selector: 'entry-field',
  imports: [
    CalendarButton,
    DeclareDirective,
    EntryValue,
    FormEntryDirective,
    MatSelectModule,
    ReactiveFormsModule,
    SelectEntry,
    TranslatePipe,
  ],
  // A list or a calendar that was answered and still faded away would take the Back that is meant for the page.
  providers: [{ provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } }],
  templateUrl: './entry-field.html',
  styles: ':host { display: block; min-width: 0; }',
})
export class EntryField implements DoCheck {
  readonly entry = input.required<Entry>();
  /** The record that is edited. With a new one the entry starts afresh: nothing is wrong with it yet. */
  readonly values = input.required<OpenRecord>();
  /** What the rules of the entry are asked with. */
  readonly body = input<object>({});
  readonly readonly = input(false);
  /** The operator has typed or chosen; `values` holds it already. */
  readonly changed = output();
  /** Enter, a choice, or a date that was changed and left. */
  readonly completed = output();
  protected readonly id = `entry-${++entries}`;
  protected readonly control = new FormControl();
  protected readonly expects = (text: string): boolean => !!this.entry().expects?.(text.trim(), this.body());
  protected readonly refuses = (text: string): boolean => !!this.entry().refuses?.(text.trim(), this.body());
  /** The entry was left, or the operator wanted to submit. */
  protected isJudged = false;
  protected readonly matcher: ErrorStateMatcher = {
    isErrorState: () => (this.isJudged || !!this.entry().check) && !!this.faults,
  };
  private shownValues?: object;
  /** The cursor came, or something was typed, since the entry started afresh. */
  private isVisited = false;
  private isChanged = false;
  private readonly link = viewChild.required(FormEntryDirective);
  private readonly cursor = inject(Cursor);
  private readonly translator = inject(TranslateService);

  constructor() {
    this.control.valueChanges.subscribe(value => this.take(value));
  }

  get element(): HTMLElement {
    return this.link().element;
  }

  protected get label(): string {
    return answerOf(this.entry().label, this.body()) ?? '';
  }

  protected get hint(): string {
    return answerOf(this.entry().hint, this.body()) ?? '';
  }

  protected get options(): readonly EntryOption[] {
    return optionsOf(this.entry(), this.body());
  }

  protected get kind() {
    return kindOf(this.entry().kind);
  }

  protected get isRequired(): boolean {
    return !!answerOf(this.entry().required, this.body());
  }

  protected get faults(): ValidationErrors | null {
    return this.readonly() ? null : faultsOf(this.entry(), this.values()[this.entry().field], this.body());
  }

  open(): void {
    this.link().open?.();
  }

  /** Records are changed in place, by the page or by another entry of the same field. */
  ngDoCheck(): void {
    const { control } = this;
    const { field, locked, options, translated } = this.entry();
    const values = this.values();
    const isFresh = values !== this.shownValues;
    if (isFresh) this.isJudged = this.isVisited = this.isChanged = false;
    this.shownValues = values;
    const body = this.body() as OpenRecord;
    const isLocked = this.readonly() || !!answerOf(locked, body);
    if (isLocked !== control.disabled) control[isLocked ? 'disable' : 'enable']({ emitEvent: false });
    // Another entry of the same field may change it: what is only shown stays as the page was given it.
    const value = (isLocked && field in body ? body : values)[field] ?? null;
    const shown =
      translated && isLocked && !options && value ? this.translator.instant(String(value)) : value;
    // Afresh in any case: blanks in a number entry stand in no record.
    if (!isFresh && Object.is(shown, control.value)) return;
    // What comes under the cursor is typed over where that is so of what stood there.
    const isReady = !isFresh && isTypedOver(this.element);
    control.setValue(shown, { emitEvent: false });
    if (isReady) this.cursor.selectText();
  }

  /** The screen may lag behind a quick scanner: what is selected must be the value as it is now. */
  protected onFocus(): void {
    this.ngDoCheck();
    this.isVisited = true;
    this.cursor.selectText();
  }

  /** Whatever was tapped instead keeps the cursor. */
  protected onLeft(): void {
    this.isJudged ||= this.isVisited;
    if (!this.isChanged || !this.kind.hasCalendar) return;
    this.complete();
    later(() => document.activeElement === document.body && this.link().leadOn());
  }

  /** A date that was chosen leads on; without one the entry waits again. */
  protected onCalendarClosed(digits?: string): void {
    if (!digits) return this.cursor.moveTo(this);
    this.control.setValue(digits);
    this.link().onEntryComplete();
  }

  /** To choose what stands there leads on, too. The option speaks before its list has taken the value. */
  protected choose(value: unknown): void {
    this.values()[this.entry().field] = value;
    this.link().onEntryComplete();
  }

  protected complete(): void {
    this.isChanged = false;
    this.completed.emit();
  }

  private take(value: unknown): void {
    this.values()[this.entry().field] = value;
    this.isVisited = this.isChanged = true;
    this.changed.emit();
  }
}
