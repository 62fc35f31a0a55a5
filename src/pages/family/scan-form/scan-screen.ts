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

/** A row of facts, in pixels. */
const STEP = 43;

/**
 * Facts above, entries below. Where the room runs out, many facts scroll and the entries stay; a few facts stay and
 * the entries scroll. The keys scroll what is only read, and leave the cursor where the next scan belongs.
 */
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
  host: {
    '(keydown.arrowup)': 'scroll($event, -1)',
    '(keydown.pageup)': 'scroll($event, -1)',
    '(keydown.arrowdown)': 'scroll($event, 1)',
    '(keydown.pagedown)': 'scroll($event, 1)',
  },
})
export class ScanScreen {
  readonly pagelet = input.required<Shown>();

  protected scroll(event: Event, way: 1 | -1): void {
    const screen = event.currentTarget as Element;
    for (const part of screen.querySelectorAll('fact-tiles, .tableContainer')) {
      if (part.scrollHeight <= part.clientHeight) continue;
      part.scrollBy(0, way * STEP);
      // The browser would scroll whatever the cursor stands in as well.
      event.preventDefault();
    }
  }
}
