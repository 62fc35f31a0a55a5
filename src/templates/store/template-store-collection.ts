/*
 * Renders one named template per row of the store, each a wrapper that creates the row's component
 * only when somebody draws it. Drawing gathers the variables of the template into one context
 * object, which is joined with the row's own inputs and handed to the component. The function at
 * the end creates the collection once and ties its life to the injector.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, DestroyRef, createComponent, type EnvironmentInjector } from '@angular/core';
import { NamedTemplateDirective } from '@core/registry/named-template-directive';
import type { StoredTemplate, TemplateContext } from './stored-template';
import { storedTemplates } from './stored-templates';

/** Declares every stored template, and shows nothing. */
@Component({
  selector: 'template-store-collection',
  imports: [NamedTemplateDirective, NgComponentOutlet],
  template: `
    @for (stored of storedTemplates; track stored.name) {
      <ng-template
        namedTemplate
        [name]="stored.name"
        let-host
        let-pageletInit="pageletInit"
        let-pageletPublisher="pageletPublisher"
        let-pageletConfigurePublisher="pageletConfigurePublisher"
        let-onPageLetEvent="onPageLetEvent"
        let-propertyPath="propertyPath"
        let-readonly="readonly"
        let-listData="listData"
        let-formNodePath="formNodePath"
        let-src="src"
      >
        <ng-container
          [ngComponentOutlet]="stored.component"
          [ngComponentOutletInputs]="
            inputsOf(stored, {
              host,
              pageletInit,
              pageletPublisher,
              pageletConfigurePublisher,
              onPageLetEvent,
              propertyPath,
              readonly,
              listData,
              formNodePath,
              src,
            })
          "
        />
      </ng-template>
    }
  `,
})
export class TemplateStoreCollection {
  protected readonly storedTemplates = storedTemplates;

  protected inputsOf({ inputs }: StoredTemplate, context: TemplateContext): Record<string, unknown> {
    // The context is spread last, so no input of a row can replace it. A list row's { nodePath }
    // becomes { nodePath, context }, and the component must declare each of these as an input.
    return { ...inputs, context };
  }
}

/** Fills the store for the rest of the run. Its view is drawn this once, so it costs no later scan anything. */
export function openTemplateStore(environmentInjector: EnvironmentInjector): void {
  const store = createComponent(TemplateStoreCollection, { environmentInjector });
  // The loop makes its templates only during change detection; without this pass there would be
  // none to ask for.
  store.changeDetectorRef.detectChanges();
  // The component is attached to no application view, so it has to be destroyed together with the
  // injector.
  environmentInjector.get(DestroyRef).onDestroy(() => store.destroy());
}
