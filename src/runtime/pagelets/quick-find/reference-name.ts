import { Directive, TemplateRef, inject, input } from '@angular/core';

/** Tells a pagelet what a template in its content is for: a `#name` cannot be read at run time. */
@Directive({ selector: 'ng-template[referenceName]' })
export class ReferenceName {
  readonly referenceName = input.required<string>();
  readonly template = inject(TemplateRef);
}
