import { NgComponentOutlet } from '@angular/common';
import { Component, input, type Type } from '@angular/core';
import { WorkFormComponent } from '@pagelets/work-form/work-form';
import { StoredComponent } from './stored-template';

/** A form over the body of whoever opens it. The dialog around it has the buttons. */
@Component({
  selector: 'stored-form',
  imports: [NgComponentOutlet, WorkFormComponent],
  template: `
    @let given = context();
    <work-form
      [pageletInit]="given.pageletInit"
      [pageletPublisher]="given.pageletPublisher"
      [pageletConfigurePublisher]="isWatched() ? given.pageletConfigurePublisher : undefined"
      [propertyPath]="given.propertyPath"
      [readonly]="!!given.readonly"
      [fields]="fields()"
      (onHandle)="given.onPageLetEvent?.($event)"
    >
      <ng-template><ng-container *ngComponentOutlet="content(); inputs: contentInputs()" /></ng-template>
    </work-form>
  `,
})
export class StoredForm extends StoredComponent {
  readonly fields = input.required<readonly string[]>();
  /** Draws the fields; it injects the form. */
  readonly content = input.required<Type<unknown>>();
  readonly contentInputs = input<Record<string, unknown>>();
  readonly isWatched = input(true);
}
