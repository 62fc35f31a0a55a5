/*
 * Runs the validators of ValueChecks on bare form controls, and `checkInputValidity` on events of
 * real widgets. Each row of the table names values that must give null and values that must give
 * exactly the error at its end. The second test renders a form, because the answer for a select
 * comes from the root of its form and that for an input from the browser.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormsModule, type ValidatorFn } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSelect, MatSelectChange } from '@angular/material/select';
import { By } from '@angular/platform-browser';
import { ValueChecks } from './value-checks';

const checks = new ValueChecks();
const tooSmall = { minimum: { minimum: 1 } };
/**
 * Months count from zero, so these are 4 and 5 May 2026, at local midnight.
 */
const [yesterday, today] = [new Date(2026, 4, 4), new Date(2026, 4, 5)];

it.each<[string, ValidatorFn, unknown[], unknown[], object]>([
  ['minimum', checks.minimum(1), ['', null, 1, '2'], [0, '0', 'abc'], tooSmall],
  ['maximum', checks.maximum(-1), ['', '-1'], [0, 'abc'], { maximum: { maximum: -1 } }],
  [
    'earliest day',
    checks.minimum(+today),
    [today],
    [yesterday, new Date(NaN)],
    { minimum: { minimum: +today } },
  ],
  ['latest day', checks.maximum(yesterday), [yesterday], [today], { maximum: { maximum: yesterday } }],
  [
    'a text',
    checks.pattern('[0-9]+'),
    [null, 12],
    ['12a'],
    { pattern: { requiredPattern: '^[0-9]+$', actualValue: '12a' } },
  ],
  [
    'alternatives',
    checks.pattern('L\\d+|B\\d+'),
    ['L12', 'B3'],
    ['L12garbage'],
    { pattern: { requiredPattern: '^L\\d+|B\\d+$', actualValue: 'L12garbage' } },
  ],
  [
    'an expression',
    checks.pattern(/\d/g),
    ['a1', 'a1'],
    [''],
    { pattern: { requiredPattern: '/\\d/g', actualValue: '' } },
  ],
  ['no pattern', checks.pattern(), ['anything'], [], {}],
])('checks by %s', (_, check, good, bad, error) => {
  // The row with the global expression tries 'a1' twice: `test` would stop at index 2 the first
  // time and miss the digit the second time.
  for (const value of good) expect(check(new FormControl(value))).toBeNull();
  // 'abc' and the invalid date become NaN, which fails `>=` and `<=` alike, so they are refused
  // under a minimum and a maximum.
  for (const value of bad) expect(check(new FormControl(value))).toEqual(error);
});

@Component({
  imports: [FormsModule, MatSelect, MatCheckbox],
  template:
    '<form><input name="lot" ngModel required /><mat-select name="unit" ngModel /></form><mat-checkbox />',
})
class Form {}

it('tells whether an input, or the form of a select, is valid', async () => {
  const fixture = TestBed.createComponent(Form);
  fixture.detectChanges();
  // `ngModel` adds its control to the form in a later microtask; before that the form does not
  // know of the required field.
  await fixture.whenStable();
  const widget = (tag: string) => fixture.debugElement.query(By.css(tag));
  const input: HTMLInputElement = widget('input').nativeElement;
  const answers = (text: string) => {
    const typed = new Event('input');
    input.value = text;
    // Dispatching gives the event its target, which `checkInputValidity` reads afterwards.
    input.dispatchEvent(typed);
    const chosen = new MatSelectChange(widget('mat-select').componentInstance, 'EA');
    const ticked = { source: widget('mat-checkbox').componentInstance, checked: false };
    return [typed, input, chosen, ticked, 'text', null].map(each => checks.checkInputValidity(each));
  };
  // The select itself has no rule, yet answers false with the empty lot, as the whole form is
  // asked.
  expect(answers('')).toEqual([false, false, false, true, undefined, undefined]);
  expect(answers('L1')).toEqual([true, true, true, true, undefined, undefined]);
});
