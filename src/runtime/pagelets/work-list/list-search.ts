/*
 * Turns rows into search options, opens the dialog at the pressed button and passes on what that
 * resolves to. Typed text reaches the search only after a pause, so letters in quick succession
 * cost one search.
 */
import { ViewContainerRef, type Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { debounceTime, map } from 'rxjs';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import { AppConfig } from '@core/state/app-config';
import { SelectionSearch, type IndexOfLetter } from '@core/texts/selection-search';
import type { Row } from './row-selection';

/** Neither case nor accents count. */
function asBaseLetters(): IndexOfLetter {
  const { compare } = new Intl.Collator('en', { sensitivity: 'base' });
  // Finds 'e' in 'René' from 2 on at 3, as 'é' has the same base letter; -1 where none follows.
  return (text, letter, from) => text.split('').findIndex((each, at) => at >= from && !compare(each, letter));
}

/** Asks under the button for one of the rows, by letters of its name or else its value; gives that value. */
export function findRow(
  injector: Injector,
  button: Element,
  rows: readonly Row[],
  nameField: string | null | undefined,
  valueField: string,
): Promise<unknown> {
  // An empty `nameField` counts as none, like null: the value then serves as name too. A name that
  // is no string gets an empty description.
  const options = rows.map(row => {
    const name = row[nameField || valueField];
    return { name, value: row[valueField], description: typeof name === 'string' ? name : '' };
  });
  const search = new SelectionSearch(options, asBaseLetters());
  const { minuteDuration } = injector.get(AppConfig);
  return injector.get(PageletDialogs).showSelectionSearch(button, injector.get(ViewContainerRef), {
    title: injector.get(TranslateService).instant('Search'),
    $options: {
      apply: texts =>
        texts.pipe(
          debounceTime(minuteDuration),
          map(text => search.find(text)),
        ),
    },
  });
}
