/*
 * Ties one quick find to its conditions and to the list of its hits, both worked out from its
 * name. For PickingTaskQuickFind the settings path ends in 'quickFind:PickingTaskQuickFind' and
 * the list path in 'list:PickingOpenTaskList'. The other inputs are optional.
 */
import { Component, Input, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { NamedTemplateDirective } from '@core/registry/named-template-directive';
import { DebounceDirective } from '@core/widgets/debounce';
import type { Publisher } from '@pagelets/configuration';
import { ReferenceName } from '@pagelets/quick-find/reference-name';
import { WorkQuickFindComponent } from '@pagelets/quick-find/work-quick-find';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { ListTable } from '../lists/list-table';
import { AllConditions } from './all-conditions';
import { ConditionInputs } from './condition-inputs';
import { ConditionPanel } from './condition-panel';
import { quickFindPath, resultLists, type QuickFindName } from './quick-finds';

/** A whole quick find, on a page or in a dialog: its conditions follow from its entry in the settings file. */
@Component({
  selector: 'quick-find-screen',
  imports: [
    AllConditions,
    ConditionInputs,
    ConditionPanel,
    DebounceDirective,
    MatButton,
    MatIcon,
    NamedTemplateDirective,
    ReferenceName,
    TranslatePipe,
    WorkListComponent,
    WorkQuickFindComponent,
  ],
  templateUrl: './quick-find-screen.html',
  styles: `
    :host {
      display: contents;
    }

    .form-actions {
      flex-direction: row-reverse;
      border-bottom: 2px solid var(--edge);
    }
  `,
})
export class QuickFindScreen extends PageletBase {
  /**
   * Has to be a key of resultLists; both paths are derived from it and follow when it changes.
   */
  @Input({ required: true }) name!: QuickFindName;
  @Input() pageletInit?: Observable<PageletInit>;
  @Input() pageletPublisher?: Publisher;
  @Input() pageletConfigurePublisher?: Publisher;
  @Input() propertyPath?: string;
  @Input() readonly = false;
  /**
   * Can be read only once the view exists; before that a required query throws.
   */
  readonly quickFind = viewChild.required(WorkQuickFindComponent);
  /**
   * The class itself, not an instance, kept in a field because a template reaches only members of
   * its component.
   */
  protected readonly listTable = ListTable;

  protected get nodePath(): string {
    return quickFindPath(this.name);
  }

  /**
   * The result has to match a key of listTables letter for letter. It is a plain string, so the
   * compiler does not notice when a list is renamed on one side only.
   */
  protected get listPath(): string {
    return `VelkorNextHandset.KVR.list:${resultLists[this.name]}`;
  }
}
