import { Directive, Input, TemplateRef, ViewContainerRef, inject } from '@angular/core';

/** Names a value for its content, which is drawn once and always sees the latest: `*declare="options as list"`. */
@Directive({ selector: '[declare]' })
export class DeclareDirective<Value> {
  private readonly context: { declare?: Value } = {};

  constructor() {
    inject(ViewContainerRef).createEmbeddedView(inject(TemplateRef), this.context);
  }

  @Input() set declare(value: Value) {
    this.context.declare = value;
  }

  static ngTemplateContextGuard<Value>(
    _: DeclareDirective<Value>,
    _context: unknown,
  ): _context is { declare: Value } {
    return true;
  }
}
