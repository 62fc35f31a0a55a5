import { HttpClient } from '@angular/common/http';
import { Injectable, inject, type EnvironmentProviders, type Provider } from '@angular/core';
import {
  MissingTranslationHandler,
  TranslateDefaultParser,
  TranslateLoader,
  TranslateParser,
  provideMissingTranslationHandler,
  provideTranslateLoader,
  provideTranslateParser,
  provideTranslateService,
  type MissingTranslationHandlerParams,
  type TranslationObject,
} from '@ngx-translate/core';
import { isNil } from 'es-toolkit/predicate';
import { catchError, of, throwError, type Observable } from 'rxjs';
import { Unanswered } from '@core/records/reply';

/** Reads the texts of a language. One without a file reads the English ones: not all keys are English. */
@Injectable()
class FileLoader implements TranslateLoader {
  private readonly http = inject(HttpClient);

  getTranslation(language: string): Observable<TranslationObject> {
    return this.read(language).pipe(
      catchError(() => this.read('en')),
      catchError(() => of({})),
    );
  }

  private read(language: string): Observable<TranslationObject> {
    const file = this.http.get<TranslationObject>(`assets/i18n/${encodeURIComponent(language)}.json`);
    // Whoever loses it on the way would read another language all day long.
    return file.pipe(
      catchError(failure => (failure instanceof Unanswered ? file : throwError(() => failure))),
    );
  }
}

/** What a record lacks leaves its place in the text empty. */
@Injectable()
class RecordParser extends TranslateDefaultParser {
  protected override formatValue(value: unknown): string | undefined {
    return isNil(value) ? '' : super.formatValue(value);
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
    parser: provideTranslateParser(RecordParser),
    missingTranslationHandler: provideMissingTranslationHandler(SourceText),
  });
