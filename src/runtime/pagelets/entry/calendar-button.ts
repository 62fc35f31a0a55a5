import { Component, computed, input, output } from '@angular/core';
import { DateFnsAdapter } from '@angular/material-date-fns-adapter';
import { DateAdapter, MAT_DATE_FORMATS, MAT_DATE_LOCALE } from '@angular/material/core';
import { MatDatepickerModule, type MatDatepickerInputEvent } from '@angular/material/datepicker';
import { MatIcon } from '@angular/material/icon';
import { readEightDigits } from '@core/records/eight-digit-date';
import { writeDate } from '@core/records/date-patterns';
import { zhCN } from 'date-fns/locale/zh-CN';

/** How the calendar heads its months and reads out its days. */
export const ReceiptDateFormats = {
  parse: { dateInput: 'yyyyMMdd' },
  display: {
    dateInput: 'yyyyMMdd',
    monthYearLabel: 'MMM yyyy',
    dateA11yLabel: 'MM/yyyy',
    monthYearA11yLabel: 'MMM yyyy',
  },
};

/** Opens a calendar for a field that holds its date as eight digits. The field itself stays plain text. */
@Component({
  selector: 'calendar-button',
  imports: [MatDatepickerModule, MatIcon],
  providers: [
    { provide: MAT_DATE_LOCALE, useValue: zhCN },
    { provide: MAT_DATE_FORMATS, useValue: ReceiptDateFormats },
    { provide: DateAdapter, useClass: DateFnsAdapter },
  ],
  // The calendar would bring the cursor back late, when the operator types elsewhere.
  template: `
    <input hidden [matDatepicker]="calendar" [value]="date()" (dateChange)="pick($event)" />
    <mat-datepicker-toggle tabindex="-1" [for]="calendar">
      <mat-icon matDatepickerToggleIcon>calendar_today</mat-icon>
    </mat-datepicker-toggle>
    <mat-datepicker #calendar [restoreFocus]="false" (closed)="leave()" />
  `,
})
export class CalendarButton {
  readonly digits = input.required<string | null>();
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
