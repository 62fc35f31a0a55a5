import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Logger } from '../logger';
import { errorText, failureKey, type Failure } from '../records/reply';

/** They speak of the program, and mostly mean that a reply was not what it should have been. */
const PROGRAM_ERRORS = [TypeError, RangeError, ReferenceError, SyntaxError];

interface Values {
  /** The failure behind this one. */
  reason?: unknown;
}

/** The one place where a failure, or its key alone, is put into the operator's language. */
@Injectable({ providedIn: 'root' })
export class FailureTexts {
  private readonly translator = inject(TranslateService);
  private readonly logger = inject(Logger);

  textOf(failure: unknown, values: Values | undefined = (failure as Failure | undefined)?.values): string {
    if (PROGRAM_ERRORS.some(type => failure instanceof type)) {
      this.logger.error(errorText(failure));
      return this.textOf('The server reports an error');
    }
    const inWords = values && 'reason' in values ? { ...values, reason: this.textOf(values.reason) } : values;
    return this.translator.instant(failureKey(failure), inWords);
  }
}
