/*
 * Draws the `chartConfig` field of the surrounding work form in a code editor that stays
 * read-only. Its text comes from `form.linkCodeControl`, which is also handed the editor. Changes
 * go another way: the button calls `form.editCode` for the same field, and is disabled while the
 * form is readonly.
 */
import { Component, inject } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { CodeEditor } from '@dialogs/code/code-editor';
import { WorkFormComponent } from '@pagelets/work-form/work-form';

/** Shows the configuration of a chart as JSON, with a button that edits it. */
@Component({
  selector: 'chart-config-form',
  imports: [CodeEditor, MatIcon, MatIconButton, TranslatePipe],
  template: `
    <div class="contentForm">
      <section class="codeFormField">
        <header>
          <h3>{{ 'Chart Configuration' | translate }}</h3>
          <button
            mat-icon-button
            class="rightButtons"
            type="button"
            [attr.aria-label]="'Edit code' | translate"
            [disabled]="form.readonly"
            (click)="form.editCode($event, 'chartConfig', 'object', 'json', 'tomorrow')"
          >
            <mat-icon>mode_edit</mat-icon>
          </button>
        </header>
        <code-editor
          #code
          mode="json"
          theme="tomorrow"
          [readonly]="true"
          [text]="form.linkCodeControl(code, 'chartConfig', 'object')"
        />
      </section>
    </div>
  `,
  styles: '.contentForm { height: 420px; }',
})
export class ChartConfigForm {
  /**
   * Has to be provided from outside, as by an enclosing work form: without one, creating this
   * component fails.
   */
  protected readonly form = inject(WorkFormComponent);
}
