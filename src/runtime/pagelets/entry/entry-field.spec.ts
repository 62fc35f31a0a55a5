import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DialogBench } from '@testing/dialog-bench';
import { draw } from '@testing/page-screen';
import { EntryField } from './entry-field';

@Component({
  imports: [EntryField],
  template: `<entry-field [entry]="{ field: 'lot', label: 'Lot' }" [values]="values" />`,
})
class Form {
  readonly values = { lot: 'L1' };
}

it.each([
  ['is typed over, as what stood there before', '', 'L2', 'x'],
  ['leaves what he types where it stands', 'l1', 'L1', 'L1x'],
])('what the page puts under the cursor %s', (_, typed, put, shown) => {
  new DialogBench();
  const fixture = TestBed.createComponent(Form);
  fixture.autoDetectChanges();
  const field = document.querySelector('input')!;
  const type = (text: string) => {
    field.setRangeText(text, field.selectionStart!, field.selectionEnd!, 'end');
    field.dispatchEvent(new Event('input', { bubbles: true }));
    draw();
  };
  field.focus();
  if (typed) type(typed);
  fixture.componentInstance.values.lot = put;
  draw();
  type('x');
  expect(field.value).toBe(shown);
});
