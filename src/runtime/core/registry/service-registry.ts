import { InjectionToken } from '@angular/core';

/**
 * The directory of all services: from the node path of a service to its injection token, in the order of
 * entry, which is the order in which the terminal creates them at start.
 */
export const ServiceRegistry = new Map<string, InjectionToken<any>>();

/** Enters a service under its node path; `create` runs on the first request and may `inject()`. */
export function registerService<T>(nodePath: string, create: () => T): InjectionToken<T> {
  const token = new InjectionToken<T>(nodePath, { providedIn: 'root', factory: create });
  ServiceRegistry.set(nodePath, token);
  return token;
}
