import { EnvironmentInjector, Injectable, inject, type Type } from '@angular/core';
import type { Routes } from '@angular/router';
import { Dialogs } from '@core/dialogs/dialogs';
import { loadLate } from '@core/http/load-late';
import { ServiceRegistry } from '@core/registry/service-registry';

/**
 * All that the first screen does without. It comes as soon as that screen can be used, and the sign-in waits for
 * it: so neither does the start wait, nor the operator later, and no page is missing when the network is.
 */
@Injectable({ providedIn: 'root' })
export class RestOfTerminal {
  private readonly injector = inject(EnvironmentInjector);
  private readonly dialogs = inject(Dialogs);

  load(): Promise<{ MainPage: Type<unknown>; workRoutes: Routes }> {
    return loadLate(this.loadAll);
  }

  private readonly loadAll = async () => {
    const [{ MainPage }, { workRoutes }, { openTemplateStore }] = await Promise.all([
      import('../main/main-page'),
      import('../main/work-routes'),
      import('@templates/store/template-store-collection'),
      import('../services'),
      this.dialogs.preloadDialogs(),
    ]);
    // Every service comes to life here, and with them the flows.
    for (const token of ServiceRegistry.values()) this.injector.get(token);
    openTemplateStore(this.injector);
    return { MainPage, workRoutes };
  };
}
