import { Pipe, inject, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

const operatorWords: Readonly<Record<string, string>> = {
  '=': 'is equal to',
  '!=': 'is not equal to',
  '>': 'is greater than',
  '>=': 'is greater than or equal to',
  '<': 'is less than',
  '<=': 'is less than or equal to',
  IN: 'exists in',
  LIKE: 'is like',
};

/** The caption of a condition: `'Item name' | operatorLabel: 'LIKE'` reads "Item name is like". */
@Pipe({ name: 'operatorLabel' })
export class OperatorLabelPipe implements PipeTransform {
  private readonly translator = inject(TranslateService);

  transform(label: string, operator: string): string {
    return [label, operatorWords[operator] ?? operator].map(key => this.translator.instant(key)).join(' ');
  }
}
