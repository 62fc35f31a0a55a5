import { InjectionToken } from '@angular/core';

/** None where the web view has no workers, or refuses this one. */
export function createWebWorker(): Worker | null {
  try {
    return new Worker(new URL('./socket.worker', import.meta.url), { type: 'module' });
  } catch {
    return null;
  }
}

export const WEB_WORKER = new InjectionToken<Worker | null>('app.webworker', {
  providedIn: 'root',
  factory: createWebWorker,
});
