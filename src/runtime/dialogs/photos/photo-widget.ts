/*
 * Gives photo widgets their settings and their link to the host. A subclass calls takeSettings
 * once its own fields exist, and reportToHost after that: the first connects the widget's events
 * to the host's onHandle, the second sends the initialized event through that connection.
 */
import { DestroyRef, Directive, Input, inject } from '@angular/core';
import { isPlainObject } from 'es-toolkit/predicate';
import type { Observable } from 'rxjs';
import { COMPONENT_CONTROL } from '@core/dialogs/popover';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { PageletEventType } from '@core/records/events';
import type { OpenRecord } from '@core/records/open';
import { followHost, type Publisher } from '@pagelets/configuration';

export interface MediaOptions {
  width?: number;
  height?: number;
}

/** A pagelet that may also be created by its type; then its host gives the settings as component data. */
@Directive()
export abstract class PhotoWidget extends PageletBase {
  @Input() pageletInit?: Observable<PageletInit>;
  @Input() pageletPublisher?: Publisher;
  @Input() pageletConfigurePublisher?: Publisher;
  @Input() propertyPath = '';
  protected readonly destroyRef = inject(DestroyRef);
  private readonly control: OpenRecord = inject(COMPONENT_CONTROL, { optional: true }) ?? {};

  /** Records are taken field by field, and what has no value leaves the widget's own. */
  protected takeSettings(): void {
    const { onHandle, ...settings } = this.control;
    if (onHandle) this.onHandle.subscribe(event => onHandle.emit(event));
    const take = (own: OpenRecord, given: object) => {
      for (const [key, value] of Object.entries(given)) {
        // Only fields the widget already has can be set, so a setting cannot replace a method of
        // the class or add a new field. Inside nested records new keys are accepted.
        if (value == null || (own === this && !Object.hasOwn(own, key))) continue;
        // Plain records are merged into a copy: a width of 320 given over { width: 640, height:
        // 480 } yields { width: 320, height: 480 }. Anything else, such as an array, is taken by
        // reference, which keeps the caller's list shared.
        own[key] = isPlainObject(value) && isPlainObject(own[key]) ? take({ ...own[key] }, value) : value;
      }
      return own;
    };
    take(this, settings);
  }

  protected reportToHost(): void {
    followHost(this, this.destroyRef, failure => this.showFailure(failure));
    this.onHandle.emit({ type: PageletEventType.PAGELET_INITIALIZED, data: this });
  }

  protected showFailure(failure: unknown): void {
    void this.showError(failure);
  }
}
