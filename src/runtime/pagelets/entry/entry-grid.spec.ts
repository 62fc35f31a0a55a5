/*
 * Checks the row height that reaches the page as a CSS property, and the arithmetic that fills
 * rows of twelve columns.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppConfig, type RowHeights } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import type { Cell } from './entry';
import { fillRows } from './entry-grid';
import { FieldGrid } from './field-grid';

@Component({ imports: [FieldGrid], template: '<div class="field-grid"></div>' })
class Fields {}

// Zero and null count as unset: the third case falls back to '80', the fourth to the default.
it.each<[RowHeights['rowHeight'], RowHeights['rowHeight'], string]>([
  [65, 80, '65px'],
  ['10%', 80, '10%'],
  [0, '80', '80px'],
  [null, 0, '8.33333%'],
])('on a hand-held, rows set to %j, and to %j elsewhere, are %s high', (own, others, height) => {
  // The styles must be replaced before the component is created, as the directive reads `styles`
  // only once, when constructed.
  TestBed.inject(AppState).screenClassList = ['handset-screen'];
  TestBed.inject(AppConfig).styles = { handSet: { rowHeight: own }, webScreen: { rowHeight: others } };
  const screen = TestBed.createComponent(Fields);
  screen.detectChanges();
  expect(screen.nativeElement.firstChild.style.getPropertyValue('--row-height')).toBe(height);
});

// In the last case the first 6 becomes 8: after a 4, 8 columns are left, and 6 + 3 exceeds them.
it.each<[Cell['span'][], number[]]>([
  [[undefined], [12]],
  [
    [6, 6, 6, 12],
    [6, 6, 12, 12],
  ],
  [
    [4, 4, 4, 4, 6, 3, 3, 6, 6],
    [4, 4, 4, 4, 8, 3, 3, 6, 12],
  ],
])('lets the last cell of a row fill the row: %j', (spans, filled) => {
  expect(fillRows(spans.map(span => ({ span })))).toEqual(filled);
});
