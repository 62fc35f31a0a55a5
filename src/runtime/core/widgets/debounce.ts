import { Directive, ElementRef, inject, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime, fromEvent, tap } from 'rxjs';
import { AppConfig } from '../state/app-config';

/**
 * Makes a press of a button count once, however often a gloved finger touches it: the last click of a burst
 * comes out as `debounceClick`. The clicks themselves reach nobody.
 */
@Directive({ selector: '[debounce]' })
export class DebounceDirective {
  readonly debounceClick = output<MouseEvent>();

  constructor() {
    fromEvent<MouseEvent>(inject(ElementRef).nativeElement, 'click')
      .pipe(
        tap(click => {
          click.preventDefault();
          click.stopPropagation();
        }),
        debounceTime(inject(AppConfig).minuteDuration),
        takeUntilDestroyed(),
      )
      .subscribe(click => this.debounceClick.emit(click));
  }
}
