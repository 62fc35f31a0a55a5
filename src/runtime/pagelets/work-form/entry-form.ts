import { Component, inject, input, type OnInit } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { DebounceDirective } from '@core/widgets/debounce';
import { SwipeDirective } from '@core/widgets/swipe';
import { complaintOf, type Complaint } from '../entry/entry';
import { EntryGrid } from '../entry/entry-grid';
import type { FormView } from './form-view';
import { WorkFormComponent } from './work-form';

/** Draws a form from its declaration. */
@Component({
  selector: 'entry-form',
  imports: [DebounceDirective, EntryGrid, MatButton, MatIcon, SwipeDirective, TranslatePipe],
  templateUrl: './entry-form.html',
})
export class EntryForm implements OnInit {
  readonly view = input.required<FormView>();
  /** What the page was given; entries read their options and locks there. */
  readonly body = input.required<object>();
  protected readonly form = inject(WorkFormComponent);

  ngOnInit(): void {
    const firstInvalid = () => this.firstInvalid();
    this.form.attachForm({
      get valid() {
        return !firstInvalid();
      },
      firstInvalid,
    });
  }

  private firstInvalid(): Complaint | undefined {
    const { entries, complaintOrder } = this.view();
    return this.form.readonly
      ? undefined
      : complaintOf(entries, this.form.holder, this.body(), complaintOrder);
  }
}
