/*
 * Lets a date be picked in a calendar and writes it back as digits to the bound field. The digits
 * are read into a date for the hidden input, so the calendar opens on what the field holds; a pick
 * travels the other way. The date adapter, locale and formats are provided on the component and
 * apply only inside it.
 */
import { Component, computed, model, output } from '@angular/core';
import { DateFnsAdapter } from '@angular/material-date-fns-adapter';
import { DateAdapter, MAT_DATE_FORMATS, MAT_DATE_LOCALE } from '@angular/material/core';
import { MatDatepickerModule, type MatDatepickerInputEvent } from '@angular/material/datepicker';
import { MatIcon } from '@angular/material/icon';
import { readEightDigits } from '@core/common/eight-digit-date';
import { writeDate } from '@core/records/date-patterns';
import { zhCN } from 'date-fns/locale/zh-CN';

/** How the calendar heads its months and names its days. */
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
  template: `
    <input hidden [matDatepicker]="calendar" [value]="date()" (dateChange)="pick($event)" />
    <mat-datepicker-toggle tabindex="-1" [for]="calendar">
      <mat-icon matDatepickerToggleIcon>calendar_today</mat-icon>
    </mat-datepicker-toggle>
    <mat-datepicker #calendar />
  `,
})
export class CalendarButton {
  readonly digits = model.required<string | null>();
  readonly picked = output();
  /**
   * Digits that yield no date become null, which the picker takes as no selection.
   */
  protected readonly date = computed(() => readEightDigits(this.digits()) ?? null);

  protected pick({ value }: MatDatepickerInputEvent<Date>): void {
    // Without a date the digits stay as they are, and picked is not emitted.
    if (!value) return;
    // Set before the event goes out, so that a listener already finds the new digits.
    this.digits.set(writeDate(value));
    this.picked.emit();
  }
}
