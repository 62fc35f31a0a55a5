import { Validators, type ValidatorFn } from '@angular/forms';
import { memoize } from 'es-toolkit';
import { wholeText } from '@core/input/value-checks';
import { StaticLocator } from '@core/pages/static-locator';

/** The rule of a pattern from the server. One that cannot be read must not keep the goods out: it is logged, once. */
export const readPattern = memoize((pattern: string | null | undefined): ValidatorFn | null => {
  try {
    return pattern ? Validators.pattern(wholeText(pattern)) : null;
  } catch {
    StaticLocator.logger.error(`The pattern ${pattern} cannot be read`);
    return null;
  }
});
