import { Component, input } from '@angular/core';
import { ActionForm } from '@pagelets/entry/action-form';
import type { Entry } from '@pagelets/entry/entry';
import { EntryGrid } from '@pagelets/entry/entry-grid';
import { FactTiles, type Fact } from './fact-tiles';

/** The template of every `ScanPagelet`. */
export const SCAN_SCREEN = '<scan-screen [pagelet]="this" />';

interface Shown {
  form: { facts: Fact[]; entries: Entry[] };
  values: object;
  submit(): void;
  resetForm(): unknown;
}

/** Facts above, entries below. Where the room runs out it is the facts that scroll: the waiting entry stays in view. */
@Component({
  selector: 'scan-screen',
  imports: [ActionForm, EntryGrid, FactTiles],
  template: `
    <action-form (submitted)="pagelet().submit()" (resetAsked)="pagelet().resetForm()">
      <div class="screen">
        <fact-tiles [facts]="pagelet().form.facts" />
        <entry-grid [entries]="pagelet().form.entries" [values]="pagelet().values" />
        <ng-content />
      </div>
    </action-form>
  `,
  styleUrl: './scan-screen.scss',
})
export class ScanScreen {
  readonly pagelet = input.required<Shown>();
}
