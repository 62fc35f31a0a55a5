import { Component, effect, inject, input, viewChild, type OnInit } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { DebounceDirective } from '@core/widgets/debounce';
import { SwipeDirective } from '@core/widgets/swipe';
import type { Complaint } from '../entry/complain';
import { FieldGrid } from '../entry/field-grid';
import { FormEntryDirective } from '../entry/form-entry';
import { SelectEntry } from '../entry/select-entry';
import { EntryValue } from './entry-value';
import type { Entry, EntryOption, FormView } from './form-view';
import { WorkFormComponent } from './work-form';

const entryName = (index: number): string => `entry_${index}`;

/**
 * Draws a form from its declaration. Each entry has a control of its own, named by its place and not by its
 * field: two entries may show one field, and only one of them be locked.
 */
@Component({
  selector: 'entry-form',
  imports: [
    DebounceDirective,
    EntryValue,
    FieldGrid,
    FormEntryDirective,
    FormsModule,
    MatButton,
    MatIcon,
    MatInputModule,
    MatSelectModule,
    SelectEntry,
    SwipeDirective,
    TranslatePipe,
  ],
  templateUrl: './entry-form.html',
  // A form that was handed on comes back empty for the next goods, and nothing is wrong with it yet.
  providers: [
    {
      provide: ErrorStateMatcher,
      useValue: {
        isErrorState: control => !!control?.invalid && control.touched,
      } satisfies ErrorStateMatcher,
    },
  ],
})
export class EntryForm implements OnInit {
  readonly view = input.required<FormView>();
  /** What the page was given; entries read their options and locks there. */
  readonly body = input.required<Record<string, any>>();
  protected readonly form = inject(WorkFormComponent);
  protected readonly entryName = entryName;
  private readonly tForm = viewChild.required(NgForm);

  constructor() {
    effect(() => {
      this.body();
      this.tForm().control.markAsUntouched();
    });
  }

  ngOnInit(): void {
    const tForm = this.tForm();
    this.form.attachForm({
      get valid() {
        return !tForm.invalid;
      },
      firstInvalid: () => this.firstInvalid(),
    });
  }

  protected isLocked({ locked }: Entry<any, any>): boolean {
    return this.form.readonly || (typeof locked === 'function' ? locked(this.body()) : !!locked);
  }

  protected optionsOf({ options }: Entry<any, any>): EntryOption[] {
    return this.body()[options!] ?? [];
  }

  /** What is typed comes before what is chosen. */
  private firstInvalid(): Complaint | undefined {
    const { controls } = this.tForm();
    const wrong = this.view()
      .entries.map(({ field, options }, index) => ({ field, options, control: controls[entryName(index)] }))
      .filter(({ control }) => control?.invalid);
    const first = wrong.find(({ options }) => !options) ?? wrong[0];
    if (first) this.tForm().control.markAllAsTouched();
    return first && { field: first.field, errors: first.control.errors };
  }
}
