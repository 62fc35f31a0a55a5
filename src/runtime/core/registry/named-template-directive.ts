import { Directive, Input, TemplateRef, inject, type OnDestroy, type OnInit } from '@angular/core';
import { NamedTemplates } from './named-templates';

/** Keeps a template in the store for as long as its view lives: `<ng-template namedTemplate name="…">`. */
@Directive({ selector: '[namedTemplate]' })
export class NamedTemplateDirective implements OnInit, OnDestroy {
  @Input() name = '';
  private readonly template = inject(TemplateRef, { optional: true });
  private readonly store = inject(NamedTemplates);

  ngOnInit(): void {
    if (this.template && this.name) this.store.addTemplate(this.name, this.template);
  }

  ngOnDestroy(): void {
    this.store.deleteTemplate(this.name);
  }
}
