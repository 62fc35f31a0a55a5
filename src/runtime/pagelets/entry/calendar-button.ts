import { Component, computed, input, output } from '@angular/core';
import { MatDatepickerModule, type MatDatepickerInputEvent } from '@angular/material/datepicker';
import { MatIcon } from '@angular/material/icon';
import { readEightDigits } from '@core/records/eight-digit-date';
import { writeDate } from '@core/records/date-patterns';
import { DateFormats, provideDates } from '@core/texts/date-formats';

/** The dates of a receipt are written as all others. */
export const ReceiptDateFormats = DateFormats;

/** Opens a calendar for a field that holds its date as eight digits. The field itself stays plain text. */
@Component({
  selector: 'calendar-button',
  imports: [MatDatepickerModule, MatIcon],
  providers: provideDates(ReceiptDateFormats),
  // The calendar would bring the cursor back late, when the operator types elsewhere.
  template: `
    <input
      hidden
      [attr.aria-labelledby]="labelId()"
      [matDatepicker]="calendar"
      [value]="date()"
      (dateChange)="pick($event)"
    />
    <mat-datepicker-toggle tabindex="-1" [for]="calendar">
      <mat-icon matDatepickerToggleIcon>calendar_today</mat-icon>
    </mat-datepicker-toggle>
    <mat-datepicker #calendar [restoreFocus]="false" (closed)="leave()" />
  `,
  styles: `
    // The calendar hangs on it, so it is as large as the field.
    input {
      display: block;
      position: absolute;
      inset: 0;
      width: auto;
      height: auto;
      visibility: hidden;
    }

    mat-datepicker-toggle {
      --mat-datepicker-toggle-icon-color: currentcolor;
      --mat-datepicker-toggle-active-state-icon-color: currentcolor;

      position: absolute;
      right: 0;
      bottom: 11px;
    }
  `,
})
export class CalendarButton {
  readonly digits = input.required<string | null>();
  /** The caption of the field names the calendar too. */
  readonly labelId = input.required<string>();
  /** With the date that was chosen, if one was. */
  readonly closed = output<string | undefined>();
  protected readonly date = computed(() => readEightDigits(this.digits()) ?? null);
  private picked?: string;

  protected pick({ value }: MatDatepickerInputEvent<Date>): void {
    this.picked = value ? writeDate(value) : undefined;
  }

  protected leave(): void {
    this.closed.emit(this.picked);
    this.picked = undefined;
  }
}
