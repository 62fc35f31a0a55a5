import { NgTemplateOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageletDialogData } from '@core/dialogs/dialog-data';
import { FormValues } from '@core/holders/form-values';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import type { OpenValue } from '@core/records/open';
import type { ValidationResult, WorkFormComponent } from '@pagelets/work-form/work-form';
import { DialogFrame, okAndCancel } from '../dialog-frame';
import { HeldChanges } from './held-changes';
import { PageletHost } from './pagelet-host';

/** The pagelet still finds them in its body. */
const hiddenKeys = [
  'title',
  'readonly',
  'autoFocus',
  'autoCommit',
  'data',
  'fields',
  'type',
  'theme',
  'transformer',
  'pageletTemplate',
  'extraButtonsTemplate',
];

interface HostedList {
  readonly selectionList: readonly unknown[];
}

/** Shows a stored form, list or quick find, and ends with what was entered or chosen there. */
@RuntimeMixin
@Component({
  selector: 'pagelet-component-dialog',
  imports: [DialogFrame, NgTemplateOutlet, TranslatePipe],
  template: `
    <dialog-frame class="wide" [title]="data.title | translate" [actions]="actions">
      <div dialogTools>
        <ng-container *ngTemplateOutlet="data.extraButtonsTemplate ?? null; context: context" />
      </div>
      <ng-container *ngTemplateOutlet="data.pageletTemplate ?? null; context: context" />
    </dialog-frame>
  `,
})
export class PageletComponentDialog extends PageletHost<PageletDialogData> {
  /** The forms by their property paths, in the order in which they have reported. */
  readonly formMap = new Map<string, WorkFormComponent>();
  workListComponent?: HostedList;
  workQuickFindComponent?: { readonly quickFindResult?: HostedList };
  private readonly formValues = inject(FormValues);
  private readonly changes =
    this.data.pageletConfigurePublisher && new HeldChanges(this.data.pageletConfigurePublisher);
  readonly pageletConfigurePublisher = this.changes?.configuration;

  readonly context = this.contextOf(hiddenKeys, {
    ...this.pageletWays,
    pageletConfigurePublisher: this.pageletConfigurePublisher,
  });
  readonly actions = okAndCancel(
    () => this.triggerPageLetCompletion(),
    () => this.close(null),
  );

  async onPageLetEvent({ type, data, ext }: PageletEvent): Promise<void> {
    if (type === PageletEventType.PAGELET_INITIALIZED) this.register(data);
    // What has a path comes from a pagelet inside another.
    if (type !== PageletEventType.NAVIGATION_NEXT || ext?.propertyPath) return;
    if (this.formMap.size) await this.completeForms();
    else this.complete(this.selectionOr(data));
  }

  /** The values of all forms in one record; null while one of them is not valid. */
  collectFormValue(): Record<string, unknown> | null {
    const forms = [...this.formMap];
    if (!forms.every(([, form]) => form.isFormValid)) return null;
    return this.formValues.collectFormValue(new Map(forms.map(([path, { holder }]) => [path, holder])));
  }

  /** The objections of the first form that has any. */
  async validateBeforeSubmit(formValue: unknown): Promise<ValidationResult[]> {
    for (const form of this.formMap.values()) {
      const results = await form.validateBeforeSubmit(formValue, true);
      if (results.length) return results;
    }
    return [];
  }

  /** By their members, so that this dialog loads none of the pagelets. */
  private register(pagelet: OpenValue = {}): void {
    if ('isFormValid' in pagelet) this.formMap.set(pagelet.propertyPath || '', pagelet);
    else if ('hasPaginator' in pagelet) this.workListComponent = pagelet;
    else if ('activeBody' in pagelet) this.workQuickFindComponent = pagelet;
  }

  private async completeForms(): Promise<void> {
    try {
      const value = this.collectFormValue();
      if (!value) return;
      const [refusal] = await this.validateBeforeSubmit(value);
      if (refusal) void this.showError(refusal.msg, refusal.interpolateParams);
      else this.complete(value);
    } catch (failure) {
      void this.showError(failure);
    }
  }

  /** A row that was handed on by its own button is in no selection. */
  private selectionOr(reported: unknown): unknown {
    const list = this.workListComponent ?? this.workQuickFindComponent?.quickFindResult;
    return list?.selectionList.length ? [...list.selectionList] : reported;
  }

  private complete(result: unknown): void {
    if (!this.isOpen) return;
    this.changes?.post(this.data.formerCorrelationId);
    this.close(result);
  }
}
