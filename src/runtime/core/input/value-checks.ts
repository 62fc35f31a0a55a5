import { Injectable } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import type { MatSelect } from '@angular/material/select';

/** The number that a text is; nothing for a code such as "Q12", or "2E1", which `Number` would take for 20. */
export const readDecimal = (text: unknown): number | undefined =>
  /^\s*[+-]?(\d+\.?\d*|\.\d+)\s*$/.test(String(text)) ? Number(text) : undefined;

/** A pattern speaks of a text as a whole, also where it has alternatives. */
export const wholeText = (pattern: string): RegExp => new RegExp(`^(?:${pattern})$`);

/** An empty field passes: asking for a value is another validator's job. */
const limited =
  (key: 'minimum' | 'maximum', limit: number | Date, isWithin: (value: number) => boolean): ValidatorFn =>
  ({ value }) => {
    const figure = value instanceof Date ? +value : (readDecimal(value) ?? NaN);
    return value == null || value === '' || isWithin(figure) ? null : { [key]: { [key]: limit } };
  };

/** Validators for form controls; the keys of their errors are those of `ValidationMessages`. */
@Injectable({ providedIn: 'root' })
export class ValueChecks {
  minimum(limit: number | Date): ValidatorFn {
    return limited('minimum', limit, value => value >= +limit);
  }

  maximum(limit: number | Date): ValidatorFn {
    return limited('maximum', limit, value => value <= +limit);
  }

  /** A text has to match as a whole, a regular expression as it is written. */
  pattern(pattern?: string | RegExp | null): ValidatorFn {
    if (!pattern) return () => null;
    const requiredPattern = typeof pattern === 'string' ? `^${pattern}$` : String(pattern);
    const expression = typeof pattern === 'string' ? wholeText(pattern) : pattern;
    // Unlike `test`, `search` does not go on where a global expression stopped the last time.
    return ({ value }) =>
      value == null || String(value).search(expression) >= 0
        ? null
        : { pattern: { requiredPattern, actualValue: String(value) } };
  }

  /** Takes the event of an input, a select or a check box, or a control itself; nothing for anything else. */
  checkInputValidity(subject: unknown): boolean | undefined {
    if (subject instanceof Event) return this.checkInputValidity(subject.target);
    // Told apart by their shape: naming their classes would load both widgets with the first screen.
    const { source, checked, validity } = (subject ?? {}) as {
      source?: Partial<MatSelect>;
      checked?: boolean;
      validity?: ValidityState;
    };
    if (source?.controlType === 'mat-select') return source.ngControl?.control?.root.valid;
    return source && typeof checked === 'boolean' ? true : validity?.valid;
  }
}
