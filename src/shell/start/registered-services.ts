import { Injectable, Injector, inject } from '@angular/core';
import { ServiceRegistry } from '@core/registry/service-registry';

/**
 * Creates every service of the registry, and with them the flows. The first screen needs none of them, so they
 * come right after it; the sign-in waits for them.
 */
@Injectable({ providedIn: 'root' })
export class RegisteredServices {
  private readonly injector = inject(Injector);
  private creation?: Promise<void>;

  create(): Promise<void> {
    return (this.creation ??= this.createAll().catch(failure => {
      // The network may be back at the next attempt.
      this.creation = undefined;
      throw failure;
    }));
  }

  private async createAll(): Promise<void> {
    await import('../services');
    for (const token of ServiceRegistry.values()) this.injector.get(token);
  }
}
