import { Directive, ElementRef, Input, inject } from '@angular/core';
import type { AttributeList } from '@core/dialogs/dialog-data';

/** Data must not become a handler or a document. */
const runsCode = (name: string): boolean => /^(on|srcdoc$)/i.test(name);

const entriesOf = (item: unknown): [string, unknown][] =>
  typeof item === 'string' ? [[item, '']] : Object.entries(item ?? {});

/** Gives its element the attributes of a list, in the place of those of the list before. */
@Directive({ selector: '[attrList]' })
export class AttributeListDirective {
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly addedAttributes: string[] = [];

  @Input() set attrList(list: AttributeList) {
    for (const name of this.addedAttributes.splice(0)) this.element.removeAttribute(name);
    for (const [name, value] of [list].flat().flatMap(entriesOf)) {
      if (!name || runsCode(name)) continue;
      this.element.setAttribute(name, String(value ?? ''));
      this.addedAttributes.push(name);
    }
  }
}
