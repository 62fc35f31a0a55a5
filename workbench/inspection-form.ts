/*
 * Mounts a work form whose entries are a text input, checkboxes and radio groups, all placed by
 * the template. The enabled ones are bound to `form.holder` and named in `fields`; `sealed` and
 * `owner` are disabled and stand in the template only, between the others. What the form reports
 * through `onHandle` goes to `report`, which hands on the data of a step forward.
 */
import { Component, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatRadioModule } from '@angular/material/radio';
import { PageletEventType, type PageletEvent } from '@core/records/events';
import { FormEntryDirective } from '@pagelets/entry/form-entry';
import { WorkFormComponent } from '@pagelets/work-form/work-form';

/** A form with the kinds of entry that no page of the terminal has. */
@Component({
  selector: 'inspection-form',
  imports: [FormEntryDirective, FormsModule, MatCheckbox, MatRadioModule, WorkFormComponent],
  template: `
    <work-form
      [fields]="['lot', 'damaged', 'zone', 'grade']"
      [defaults]="{ grade: 'Second' }"
      [autoFocus]="true"
      (onHandle)="report($event)"
    >
      <ng-template let-form>
        <input form-entry="lot" name="lot" [(ngModel)]="form.holder.lot" />
        <mat-checkbox form-entry="sealed" disabled>Sealed</mat-checkbox>
        <mat-checkbox form-entry="damaged" [(ngModel)]="form.holder.damaged">Damaged</mat-checkbox>
        <mat-radio-group form-entry="owner" disabled>
          <mat-radio-button value="Own">Own</mat-radio-button>
        </mat-radio-group>
        <mat-radio-group form-entry="zone" [(ngModel)]="form.holder.zone">
          <mat-radio-button value="Cold">Cold</mat-radio-button>
          <mat-radio-button value="Dry">Dry</mat-radio-button>
        </mat-radio-group>
        <mat-radio-group form-entry="grade" [(ngModel)]="form.holder.grade">
          <mat-radio-button value="First">First</mat-radio-button>
          <mat-radio-button value="Second">Second</mat-radio-button>
        </mat-radio-group>
      </ng-template>
    </work-form>
  `,
})
export class InspectionForm {
  /**
   * Carries the event's data as it came, neither copied nor checked.
   */
  readonly submitted = output<unknown>();

  protected report({ type, data }: PageletEvent): void {
    // Events of other types end here without a trace, so a listener on `submitted` hears of
    // forward navigation only.
    if (type === PageletEventType.NAVIGATION_NEXT) this.submitted.emit(data);
  }
}
