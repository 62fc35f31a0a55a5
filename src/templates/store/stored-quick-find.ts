import { Component, input } from '@angular/core';
import { QuickFindScreen } from '../quick-finds/quick-find-screen';
import { quickFindPath, type QuickFindName } from '../quick-finds/quick-finds';
import { StoredComponent, type StoredTemplate } from './stored-template';

/** A quick find as its page shows it, over the body of whoever opens it. */
@Component({
  selector: 'stored-quick-find',
  imports: [QuickFindScreen],
  template: `
    @let given = context();
    <quick-find-screen
      [name]="name()"
      [pageletInit]="given.pageletInit"
      [pageletPublisher]="given.pageletPublisher"
      [pageletConfigurePublisher]="given.pageletConfigurePublisher"
      [propertyPath]="given.propertyPath"
      [readonly]="!!given.readonly"
      (onHandle)="given.onPageLetEvent?.($event)"
    />
  `,
  // A dialog is as high as its content, and this one has no rows yet when it opens.
  styles: ':host { display: block; height: min(600px, 100vh - 160px); }',
})
class StoredQuickFind extends StoredComponent {
  readonly name = input.required<QuickFindName>();
}

export const storedQuickFind = (name: QuickFindName): StoredTemplate => ({
  name: quickFindPath(name),
  component: StoredQuickFind,
  inputs: { name },
});
