import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { emptyRecord } from '../records/keys';
import { isObject, isSafeKey, mergeInto } from '../records/merge';
import type { OpenRecord } from '../records/open';
import { ValidationMessages } from '../texts/validation-messages';

/** A form's holder, as far as collecting needs it. */
export interface ValueSource {
  /** The values; the names of the fields written travel along as a hidden `dirtyFields`. */
  collectValue(): OpenRecord;
}

/** The record at a dotted path, made where it is missing. */
const recordAt = (values: OpenRecord, path: string): OpenRecord =>
  path
    .split('.')
    .filter(key => key && isSafeKey(key))
    .reduce((record, key) => (record[key] ??= {}), values);

/** What the forms of a page add up to, and what is wrong with them. */
@Injectable({ providedIn: 'root' })
export class FormValues {
  readonly #translate = inject(TranslateService);

  /**
   * Joins the values of a page's forms, each at its property path in those of the root form, whose path is
   * empty. Without a root form there is no value.
   */
  collectFormValue(forms: ReadonlyMap<string, ValueSource>): OpenRecord | null {
    if (!forms.has('')) return null;
    const result: OpenRecord = {};
    const outermostFirst = [...forms].sort(([a], [b]) => a.length - b.length);
    for (const [path, holder] of outermostFirst) {
      const values = holder.collectValue();
      const target = mergeInto(recordAt(result, path), values);
      if (values['dirtyFields']) {
        Object.defineProperty(target, 'dirtyFields', { get: () => values['dirtyFields'] });
      }
    }
    return result;
  }

  translateValidationError(errors: Record<string, unknown> | null | undefined): string[] {
    return Object.entries(errors ?? {}).map(([key, value]) =>
      this.#translate.instant(ValidationMessages[key] ?? key, isObject(value) ? value : emptyRecord),
    );
  }
}
