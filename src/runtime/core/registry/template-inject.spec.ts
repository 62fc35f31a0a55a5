/*
 * Mounts a page with three stored templates and one place that draws the template named by a
 * signal, then renames it under fake timers. The directive waits 50 ms after the last rename, so
 * the time passed between the steps decides which names are drawn.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NamedTemplateDirective } from './named-template-directive';
import { TemplateInjectDirective } from './template-inject';

@Component({
  imports: [NamedTemplateDirective, TemplateInjectDirective],
  template: `
    @for (each of ['Bin', 'Lot', 'Item']; track each) {
      <ng-template namedTemplate [name]="each" let-code>{{ each }} {{ code }}</ng-template>
    }
    @if (name(); as name) {
      <ng-container templateInject [name]="name" [injectContext]="{ $implicit: 7 }" />
    }
  `,
})
class Place {
  readonly name = signal('');
}

it('shows the template of the last name in a burst, and keeps it for a name that is unknown', () => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Place);
  const shown = (name: string, afterMs: number) => {
    fixture.componentInstance.name.set(name);
    fixture.detectChanges();
    vi.advanceTimersByTime(afterMs);
    fixture.detectChanges();
    return fixture.nativeElement.textContent;
  };
  expect(shown('', 0)).toBe('');
  // The first name creates the directive, whose `ngOnInit` draws at once, without the wait.
  expect(shown('Bin', 0)).toBe('Bin 7');
  // 40 ms is short of the wait; the next rename starts it anew, so Lot is skipped.
  expect(shown('Lot', 40)).toBe('Bin 7');
  expect(shown('Item', 50)).toBe('Item 7');
  expect(shown('Unknown', 50)).toBe('Item 7');
});
