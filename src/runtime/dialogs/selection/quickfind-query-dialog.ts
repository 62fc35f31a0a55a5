/*
 * Lets the operator pick one query while the opener's condition templates are drawn beside the
 * list. Each template gets the dialog itself as its context, so it can read the picked query and
 * interpolate texts through the dialog's public members. A pick moves the selected mark between
 * the opener's records at once; OK closes with the picked record and Cancel with false.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { PickableQuery, QueryPickerData } from '@core/dialogs/dialog-data';
import { Expressions } from '@core/expressions/expressions';
import { HelperBase } from '@core/pages/helper-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { DialogFrame, okAndCancel } from '../dialog-frame';

/** Shows the queries of a quick find or chart beside all their conditions, and ends with the picked one. */
@RuntimeMixin
@Component({
  selector: 'quickFind-query-dialog',
  imports: [DialogFrame, NgTemplateOutlet, TranslatePipe],
  template: `
    @let title = data.title | translate;
    <dialog-frame class="wide" [title]="title" [actions]="actions">
      <div class="sides">
        <div role="radiogroup" [attr.aria-label]="title">
          @for (query of queryList; track query) {
            <label class="option" [class.selected]="query === pickedQuery">
              <input
                type="radio"
                name="query"
                [checked]="query === pickedQuery"
                (change)="pickQuery(query)"
              />
              {{ query.desc || query.name | translate }}
            </label>
          }
        </div>
        <div class="conditions">
          @for (template of data.conditionTemplate; track template) {
            <ng-container *ngTemplateOutlet="template; context: { $implicit: dialogContext }" />
          }
        </div>
      </div>
    </dialog-frame>
  `,
  styleUrl: './option-rows.scss',
  styles: `
    .conditions {
      border-top: 2px solid var(--edge);
    }

    .conditions:empty {
      border: 0;
    }

    // On a hand-held the conditions stand below the queries.
    @media (width >= 600px) {
      .sides {
        display: grid;
        grid-template: minmax(0, 1fr) / 1fr 3fr;
        height: 480px;
        min-height: 0;

        > * {
          overflow: hidden auto;
        }
      }

      .conditions {
        border-top: 0;
        border-left: 2px solid var(--edge);
      }
    }
  `,
})
export class QuickFindQueryDialog extends HelperBase {
  readonly data = inject<QueryPickerData & { title: string }>(MAT_DIALOG_DATA);
  /**
   * Not used by the dialog's own template; like the other public members it can be reached by the
   * condition templates through dialogContext.
   */
  readonly holder = this.data.holder;
  readonly queryList = this.data.queryList;
  readonly evaluationContext = this.data.evaluationContext ?? {};
  readonly dialogContext = this;
  pickedQuery?: PickableQuery;
  private readonly dialog = inject(MatDialogRef);
  private readonly expressions = inject(Expressions);

  readonly actions = okAndCancel(
    () => this.doSubmit(),
    () => this.dialog.close(false),
  );

  constructor() {
    super();
    // Without a given query the first of the list is picked. A given one should be the very object
    // from the list, because the radio buttons compare by identity.
    this.pickQuery(this.data.pickedQuery ?? this.queryList[0]);
  }

  /**
   * This getter and the next read the current pick each time, so a condition template follows a
   * new pick although its context object stays the same.
   */
  get pickedQueryName(): string | undefined {
    return this.pickedQuery?.name;
  }

  get pointcutList(): PickableQuery['pointCut'] {
    return this.pickedQuery?.pointCut;
  }

  /** The marks stay on the opener's records. */
  pickQuery(query?: PickableQuery): void {
    // The old mark is cleared before the new one is set; the other way round, picking the same
    // query again would leave it unmarked.
    if (this.pickedQuery) this.pickedQuery.selected = false;
    this.pickedQuery = query;
    if (query) query.selected = true;
  }

  interpolate(text: string): unknown {
    return this.expressions.interpolate(text, this.evaluationContext);
  }

  doSubmit(): void {
    // With an empty list nothing is picked, and OK leaves the dialog open.
    if (this.pickedQuery) this.dialog.close(this.pickedQuery);
  }
}
