/*
 * Checks that a placeholder whose value is null or absent leaves its place in the text empty.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { provideTranslations } from './translations';

it.each([{ id: 5001, trailerPlate: null }, { id: 5001 }])('a text says nothing of what %o lacks', row => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslations()],
  });
  // No texts are loaded, so `SourceText` returns the key itself, filled in by `RecordParser`.
  const text = TestBed.inject(TranslateService).instant('Load:{{id}}, Trailer Plate:{{trailerPlate}}', row);
  expect(text).toBe('Load:5001, Trailer Plate:');
});
