import { Component, ElementRef, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatCheckbox } from '@angular/material/checkbox';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDatepicker, MatDatepickerModule } from '@angular/material/datepicker';
import { MatRadioGroup, MatRadioModule } from '@angular/material/radio';
import { MatSelect, MatSelectModule } from '@angular/material/select';
import { pause } from '@core/events/timing';
import { HelperBase } from '@core/pages/helper-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { provideDates } from '@core/texts/date-formats';
import { DialogBench } from '@testing/dialog-bench';
import { draw } from '@testing/page-screen';
import { EntryChain } from './entry-chain';
import { FormEntryDirective } from './form-entry';

@RuntimeMixin
@Component({
  imports: [
    EntryChain,
    FormEntryDirective,
    MatCheckbox,
    MatDatepickerModule,
    MatRadioModule,
    MatSelectModule,
  ],
  providers: provideDates(),
  template: `
    <div entry-chain>
      <input #lot name="lot" form-entry="lot" />
      <input name="day" [matDatepicker]="day" (dateChange)="entry.onEntryComplete()" />
      <mat-datepicker #day #entry="formEntry" form-entry="day" />
      <input name="place" form-entry="place" />
    </div>
    <mat-select name="unit"><mat-option value="CS">Case</mat-option></mat-select>
    <mat-checkbox name="damaged" />
    <mat-radio-group>
      <mat-radio-button value="dry" />
      <mat-radio-button value="cold" />
    </mat-radio-group>
  `,
})
class Form extends HelperBase {
  readonly lot = viewChild.required<ElementRef<HTMLElement>>('lot');
  readonly day = viewChild.required(MatDatepicker);
  readonly unit = viewChild.required(MatSelect);
  readonly damaged = viewChild.required(MatCheckbox);
  readonly zone = viewChild.required(MatRadioGroup);
}

let form: Form;

async function settle(): Promise<void> {
  draw();
  await pause(10);
  draw();
}

async function press(key: string): Promise<void> {
  document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  await settle();
}

const isAt = (selector: string) => document.activeElement!.matches(selector);

beforeEach(async () => {
  // A calendar that fades out is there for longer than the cursor needs to move on.
  TestBed.overrideProvider(MATERIAL_ANIMATIONS, { useValue: {} });
  new DialogBench();
  const fixture = TestBed.createComponent(Form);
  fixture.autoDetectChanges();
  form = fixture.componentInstance;
  await settle();
  form.lot().nativeElement.focus();
});

it.each<[string, () => unknown, string]>([
  ['an input', () => document.querySelector('[name=place]'), '[name=place]'],
  ['a list, which opens', () => form.unit(), 'mat-select[aria-expanded=true]'],
  ['a check box', () => form.damaged(), '[name=damaged]'],
  ['the first radio button', () => form.zone(), '[value=dry]'],
  ['the chosen radio button', () => Object.assign(form.zone(), { value: 'cold' }), '[value=cold]'],
  ['a calendar, which opens', () => form.day(), 'mat-calendar *'],
  ['nothing else', () => ({}), '[name=lot]'],
])('a page brings the cursor to %s', async (_, target, selector) => {
  form.focus(target());
  await settle();
  await vi.waitFor(() => expect(isAt(selector)).toBe(true));

  // No wish stays behind for the next scan to stumble over.
  const errors = vi.fn();
  window.addEventListener('error', errors);
  await press('7');
  window.removeEventListener('error', errors);
  expect(errors).not.toHaveBeenCalled();
});

it('Enter opens the calendar of the next entry, and a day leads on', async () => {
  await press('Enter');
  document.querySelector<HTMLElement>('.mat-calendar-body-cell')!.click();
  await vi.waitUntil(() => !document.querySelector('mat-calendar'), { timeout: 4000 });
  expect(isAt('[name=place]')).toBe(true);
});

it('a calendar that is left without a day hands the cursor to its field', async () => {
  await press('Enter');
  await vi.waitUntil(() => isAt('mat-calendar *'));
  document.querySelector<HTMLElement>('.mat-overlay-transparent-backdrop')!.click();
  await vi.waitUntil(() => !document.querySelector('mat-calendar'), { timeout: 4000 });
  expect(isAt('[name=day]')).toBe(true);
});

it('Enter passes a locked calendar by', async () => {
  form.day().disabled = true;
  await press('Enter');
  expect(isAt('[name=place]')).toBe(true);
});
