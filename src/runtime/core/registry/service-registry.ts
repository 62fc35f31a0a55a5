import { InjectionToken } from '@angular/core';
import type { OpenValue } from '../records/open';

/**
 * The directory of all services: from the node path of a service to its injection token, in the order of
 * entry, which is the order in which the terminal creates them at start.
 */
export const ServiceRegistry = new Map<string, InjectionToken<OpenValue>>();

/** Moves these entries to the head of the registry, in this order. */
export function putFirst(nodePaths: readonly string[]): void {
  const entries = [...nodePaths.map(path => [path, ServiceRegistry.get(path)!] as const), ...ServiceRegistry];
  ServiceRegistry.clear();
  for (const [nodePath, token] of entries) ServiceRegistry.set(nodePath, token);
}

/** Enters a service under its node path; `create` runs on the first request and may `inject()`. */
export function registerService<T>(nodePath: string, create: () => T): InjectionToken<T> {
  const token = new InjectionToken<T>(nodePath, { providedIn: 'root', factory: create });
  ServiceRegistry.set(nodePath, token);
  return token;
}
