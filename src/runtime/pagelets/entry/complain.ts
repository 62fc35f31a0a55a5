import type { ValidationErrors } from '@angular/forms';
import { firstValueFrom, from, map, race, type Observable } from 'rxjs';
import type { CommonService } from '@core/common/common-service';
import { selectFocusedText } from '@core/input/focus-control';
import { availableEntries, focusFirstEntry, type FormEntries } from './entry-control';

/** What is wrong with a field. */
export interface Complaint {
  field: string;
  errors: ValidationErrors | null;
}

export const fieldOf = (entry: Element): string => entry.getAttribute('name') ?? '';

/**
 * Says what is wrong and where. The cursor is there at once; when the operator fills something in (`answers`),
 * the toast goes and the next submit counts.
 */
export async function complain(
  commonService: CommonService,
  entries: FormEntries,
  { field, errors }: Complaint,
  answers: Observable<unknown>,
): Promise<void> {
  const isWrong = (entry: Element) => fieldOf(entry) === field;
  availableEntries(entries).find(isWrong)?.focus();
  selectFocusedText();
  const text = commonService.translateValidationError(errors).join(',');
  const toast = from(commonService.showTranslatedError(text));
  const isAnswered = race(answers.pipe(map(() => true)), toast.pipe(map(() => false)));
  if (await firstValueFrom(isAnswered)) commonService.dismissToast();
  else focusFirstEntry(entries, isWrong);
}
