import { Directive, input, type Signal, type Type } from '@angular/core';
import type { Observable } from 'rxjs';
import type { PageletInit } from '@core/pages/page-base';
import type { PageletEvent } from '@core/records/events';
import type { Publisher } from '@pagelets/configuration';
import type { Row } from '@pagelets/work-list/row-selection';

/** What stored templates read of the context that a dialog or popover draws them with. */
export interface TemplateContext<Host = unknown> {
  /** The dialog or popover itself. */
  host: Host;
  pageletInit?: Observable<PageletInit>;
  pageletPublisher?: Publisher;
  pageletConfigurePublisher?: Publisher;
  onPageLetEvent?: (event: PageletEvent) => void;
  propertyPath?: string;
  readonly?: boolean;
  listData?: Row[];
  /** Names the form in which a new row of a list is entered. */
  formNodePath?: string;
  /** The address of a photo. */
  src?: string;
}

/** The base of a component that draws a stored template. */
@Directive()
export abstract class StoredComponent<Host = unknown> {
  readonly context = input.required<TemplateContext<Host>>();
}

/** One row of the store. */
export interface StoredTemplate {
  name: string;
  component: Type<{ context: Signal<TemplateContext> }>;
  /** What the component is given beside the context. */
  inputs?: Readonly<Record<string, unknown>>;
}
