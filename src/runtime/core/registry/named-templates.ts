/*
 * Holds two lookups side by side: templates sit in a map of this instance, components in the
 * module-level map that the `BuiltInComponent` marker fills while classes load. An id entered or
 * deleted here therefore changes that shared map too. Plain lookups answer undefined for an
 * unknown name; `resolveComponent` is for callers that cannot go on without the component.
 */
import { Injectable, inject, type TemplateRef, type Type } from '@angular/core';
import { Failure } from '../records/reply';
import { BUILT_IN_TYPES } from './app-tokens';

/** The templates and components that pages, pagelets and dialogs look up by name. */
@Injectable({ providedIn: 'root' })
export class NamedTemplates {
  readonly #components = inject(BUILT_IN_TYPES);
  readonly templates = new Map<string, TemplateRef<unknown>>();

  /** The last template entered under a name holds. */
  addTemplate(name: string, template: TemplateRef<unknown>): void {
    this.templates.set(name, template);
  }

  deleteTemplate(name: string): void {
    this.templates.delete(name);
  }

  getTemplate(name: string): TemplateRef<unknown> | undefined {
    return this.templates.get(name);
  }

  addComponent(id: string, component: Type<unknown>): void {
    // A marked class sits here under `package.relative`, so entering that id again replaces it.
    this.#components.set(id, component);
  }

  deleteComponent(id: string): void {
    this.#components.delete(id);
  }

  getComponent(id: string): Type<unknown> | undefined {
    return this.#components.get(id);
  }

  resolveComponent(id: string): Type<unknown> {
    const component = this.getComponent(id);
    if (!component) throw new Failure('Component {{name}} not found', { name: id });
    return component;
  }
}
