import type { Provider } from '@angular/core';
import { DateFnsAdapter } from '@angular/material-date-fns-adapter';
import { DateAdapter, MAT_DATE_FORMATS, MAT_DATE_LOCALE } from '@angular/material/core';
import { zhCN } from 'date-fns/locale/zh-CN';

/** How a calendar takes and shows a date, heads its months and reads out its days. */
export const DateFormats = {
  parse: { dateInput: 'yyyyMMdd' },
  display: {
    dateInput: 'yyyyMMdd',
    monthYearLabel: 'MMM yyyy',
    dateA11yLabel: 'MM/yyyy',
    monthYearA11yLabel: 'MMM yyyy',
  },
};

/** For every component that draws a calendar. At the root they would load with the first screen. */
export const provideDates = (formats = DateFormats): Provider[] => [
  { provide: MAT_DATE_LOCALE, useValue: zhCN },
  { provide: MAT_DATE_FORMATS, useValue: formats },
  { provide: DateAdapter, useClass: DateFnsAdapter },
];
