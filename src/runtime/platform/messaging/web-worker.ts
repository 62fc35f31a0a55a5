import { InjectionToken } from '@angular/core';

/** None where the web view has no workers, or refuses this one. */
export function createWebWorker(): Worker | null {
  try {
    // A plain script, for phone shells that tell no types.
    return new Worker(new URL('./socket.worker', import.meta.url), { type: 'classic' });
  } catch {
    return null;
  }
}

export const WEB_WORKER = new InjectionToken<Worker | null>('app.webworker', {
  providedIn: 'root',
  factory: createWebWorker,
});
