/*
 * Renders the entries of a declared form and hands the surrounding `WorkFormComponent` a check for
 * them. Values, the read-only state, submit and reset belong to that component; this one only
 * passes them between it and the template.
 */
import { Component, inject, input, type OnInit } from '@angular/core';
import { ActionForm } from '../entry/action-form';
import { complaintOf, type Complaint } from '../entry/entry';
import { EntryGrid } from '../entry/entry-grid';
import { checksBy } from './form-checks';
import type { FormView } from './form-view';
import { WorkFormComponent } from './work-form';

/** Draws a form from its declaration. */
@Component({
  selector: 'entry-form',
  imports: [ActionForm, EntryGrid],
  template: `
    <action-form
      [readonly]="form.readonly"
      [onlyTells]="!!view().onlyTells"
      (submitted)="form.submit()"
      (resetAsked)="form.resetForm()"
    >
      <entry-grid
        [entries]="view().entries"
        [values]="form.holder"
        [body]="body()"
        [readonly]="form.readonly"
      />
    </action-form>
  `,
})
export class EntryForm implements OnInit {
  readonly view = input.required<FormView>();
  /** What the page was given; entries read their options and locks there. */
  readonly body = input.required<object>();
  /**
   * Creating the component fails where no `WorkFormComponent` can be injected.
   */
  protected readonly form = inject(WorkFormComponent);

  ngOnInit(): void {
    // The check is a callback, so each run reads the view, the body and the values of that moment.
    this.form.attachForm(checksBy(() => this.firstInvalid()));
  }

  private firstInvalid(): Complaint | undefined {
    const { entries, complaintOrder, verify } = this.view();
    const { readonly, holder } = this.form;
    if (readonly) return undefined;
    // `verify` is asked only when no entry has a complaint.
    return complaintOf(entries, holder, this.body(), complaintOrder) ?? verify?.(holder, this.body());
  }
}
