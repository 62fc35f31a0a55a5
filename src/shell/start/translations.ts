import { HttpClient } from '@angular/common/http';
import { Injectable, inject, type EnvironmentProviders, type Provider } from '@angular/core';
import {
  MissingTranslationHandler,
  TranslateLoader,
  TranslateParser,
  provideMissingTranslationHandler,
  provideTranslateLoader,
  provideTranslateService,
  type MissingTranslationHandlerParams,
  type TranslationObject,
} from '@ngx-translate/core';
import { catchError, of, type Observable } from 'rxjs';

/** Reads the texts of a language; a language without a file runs on the source texts. */
@Injectable()
class FileLoader implements TranslateLoader {
  private readonly http = inject(HttpClient);

  getTranslation(language: string): Observable<TranslationObject> {
    return this.http
      .get<TranslationObject>(`assets/i18n/${encodeURIComponent(language)}.json`)
      .pipe(catchError(() => of({})));
  }
}

/** The keys are the English texts, so a missing translation shows its key with the values filled in. */
@Injectable()
class SourceText implements MissingTranslationHandler {
  private readonly parser = inject(TranslateParser);

  handle({ key, interpolateParams }: MissingTranslationHandlerParams): string {
    return this.parser.interpolate(key, interpolateParams as Record<string, unknown>) ?? key;
  }
}

export const provideTranslations = (): (Provider | EnvironmentProviders)[] =>
  provideTranslateService({
    loader: provideTranslateLoader(FileLoader),
    missingTranslationHandler: provideMissingTranslationHandler(SourceText),
  });
