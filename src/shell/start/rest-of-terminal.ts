import { EnvironmentInjector, Injectable, inject } from '@angular/core';
import { Dialogs } from '@core/dialogs/dialogs';
import { ServiceRegistry } from '@core/registry/service-registry';

/**
 * All that the first screen does without. It comes as soon as that screen can be used, and the sign-in waits for
 * it: so neither does the start wait, nor the operator later, and no page is missing when the network is.
 */
@Injectable({ providedIn: 'root' })
export class RestOfTerminal {
  private readonly injector = inject(EnvironmentInjector);
  private readonly dialogs = inject(Dialogs);
  private loading?: Promise<void>;

  load(): Promise<void> {
    return (this.loading ??= this.loadAll());
  }

  private async loadAll(): Promise<void> {
    const [{ openTemplateStore }] = await Promise.all([
      import('@templates/store/template-store-collection'),
      import('../services'),
      import('../main/main-page'),
      import('../main/work-routes'),
      this.dialogs.preloadDialogs(),
    ]);
    // Every service comes to life here, and with them the flows.
    for (const token of ServiceRegistry.values()) this.injector.get(token);
    openTemplateStore(this.injector);
  }
}
