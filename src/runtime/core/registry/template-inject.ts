import { Directive, Input, ViewContainerRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, debounceTime } from 'rxjs';
import { AppConfig } from '../state/app-config';
import { NamedTemplates } from './named-templates';

/** Draws a template of the store in its place: `<ng-container templateInject name="…" [injectContext]="…" />`. */
@Directive({ selector: '[templateInject]' })
export class TemplateInjectDirective implements OnInit {
  /** Counts from the next drawing on. */
  @Input() injectContext?: object;
  private readonly place = inject(ViewContainerRef);
  private readonly store = inject(NamedTemplates);
  private readonly renamed = new Subject<void>();
  private readonly lastRenamed = this.renamed.pipe(
    debounceTime(inject(AppConfig).minuteDuration),
    takeUntilDestroyed(),
  );
  private templateName = '';

  @Input() set name(name: string) {
    this.templateName = name;
    this.renamed.next();
  }

  ngOnInit(): void {
    this.renderChange();
    this.lastRenamed.subscribe(() => this.renderChange());
  }

  /** An unknown name leaves what is shown. */
  renderChange(): void {
    const template = this.store.getTemplate(this.templateName);
    if (!template) return;
    this.place.clear();
    this.place.createEmbeddedView(template, this.injectContext);
  }
}
