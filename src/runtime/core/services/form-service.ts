import { Injectable, inject } from '@angular/core';
import { FormValues } from '../holders/form-values';
import { BuiltIn } from '../registry/markers';
import { ServiceBase } from '../registry/service-base';
import { registerService } from '../registry/service-registry';

/** What pages and pagelets ask for by node path about their forms. */
@BuiltIn('Runtime', 'pub.form.service')
@Injectable({ providedIn: 'root' })
export class FormService extends ServiceBase {
  private readonly formValues = inject(FormValues);

  /** One translated message for each validation error. */
  translateValidationError(errors: Record<string, unknown> | null | undefined): string[] {
    return this.formValues.translateValidationError(errors);
  }
}

registerService('Runtime.pub.form.service', () => inject(FormService));
