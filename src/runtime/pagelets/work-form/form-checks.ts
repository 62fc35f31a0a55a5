import type { NgForm } from '@angular/forms';
import type { Complaint } from '../entry/entry';

/** What the content of a form knows of its own validity. */
export interface FormChecks {
  readonly valid: boolean;
  /** The first wrong field, in the order in which the content wants them mended. */
  firstInvalid(): Complaint | undefined;
}

/** The checks of a form whose controls bear the names of their fields. */
export const checksOf = (form: NgForm): FormChecks => ({
  get valid() {
    return !form.invalid;
  },
  firstInvalid: () => {
    const wrong = Object.entries(form.controls).find(([, control]) => control.invalid);
    return wrong && { field: wrong[0], errors: wrong[1].errors };
  },
});

/** The checks of a content that names its first wrong field itself. */
export const checksBy = (firstInvalid: FormChecks['firstInvalid']): FormChecks => ({
  get valid() {
    return !firstInvalid();
  },
  firstInvalid,
});
