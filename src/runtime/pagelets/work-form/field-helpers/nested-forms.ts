import { DestroyRef, inject } from '@angular/core';
import { ReplaySubject } from 'rxjs';
import type { PageletInit } from '@core/pages/page-base';
import { mixinHelpers, type Collection } from '@core/records/collection';
import type { PageletEvent } from '@core/records/events';
import { configurationOf, type Publisher } from '../../configuration';
import type { FieldOwner } from './field-owner';

/** What the template of a nested form is drawn with. */
export interface NestedFormContext {
  _: Collection;
  Math: Math;
  propertyPath: string;
  pageletInit: ReplaySubject<PageletInit>;
  onPageLetEvent: (event: PageletEvent) => void;
  pageletPublisher?: Publisher;
  pageletConfigurePublisher: Publisher;
}

/** Fields that are records with a form of their own. */
export class NestedForms {
  readonly #form: FieldOwner;
  readonly #contexts = new Map<string, NestedFormContext>();

  constructor(form: FieldOwner) {
    this.#form = form;
    inject(DestroyRef).onDestroy(() => this.#contexts.forEach(({ pageletInit }) => pageletInit.complete()));
  }

  /** The same one for a key, however often the template asks. */
  createFormContext(key: string): NestedFormContext {
    const known = this.#contexts.get(key);
    if (known) return known;
    const form = this.#form;
    const propertyPath = [form.propertyPath, key].filter(Boolean).join('.');
    const context: NestedFormContext = {
      _: mixinHelpers(),
      Math,
      propertyPath,
      pageletInit: new ReplaySubject(1),
      onPageLetEvent: event => form.onHandle.emit(event),
      pageletPublisher: form.pageletPublisher,
      pageletConfigurePublisher: configurationOf(form.pageletConfigurePublisher, { propertyPath }),
    };
    this.#contexts.set(key, context);
    this.#feed(context, key);
    return context;
  }

  /** A nested form edits the record inside the holder that the form has now. */
  feedNestedForms(): void {
    this.#contexts.forEach((context, key) => this.#feed(context, key));
  }

  #feed({ pageletInit }: NestedFormContext, key: string): void {
    pageletInit.next({ body: this.#form.holder.getOrInitObject(key), message: this.#form.message });
  }
}
