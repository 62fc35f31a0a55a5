import type { map, of } from 'rxjs';
import type { CommonService } from '@core/common/common-service';
import type { AppMessageReceiver } from '@core/events/message-receiver';
import type { AppConfig } from '@core/state/app-config';
import type { AppState } from '@core/state/app-state';

/** What a browser test may do on the workbench. All of it runs as the terminal's own code does: inside its zone. */
export interface WorkbenchHandle {
  /** Calls a service as a flow does, without the loading overlay: `Runtime.pub.util.service:uuid`. */
  call<T = unknown>(nodePath: string, body?: object): Promise<T>;
  /** The service under a node path, for what is no method of it. */
  service<T>(nodePath: string): T;
  /** Enters a service of the test's own, for pagelets and jobs that call one by node path. */
  addService(nodePath: string, service: object): void;
  /** Shows a row of `exhibits.ts`, in the place of the one before, and gives its instance. */
  mount<T = unknown>(name: string, inputs?: Record<string, unknown>): Promise<T>;
  unmount(): void;
  /** What the outputs of the shown exhibit have emitted, oldest first. */
  readonly emitted: { output: string; value: unknown }[];
  /** Runs `work` so that the screen follows it: `inZone(() => common.showAlert('', 'Hello'))`. */
  inZone<T>(work: () => T): T;
  /** For what takes a stream. */
  readonly of: typeof of;
  readonly map: typeof map;
  readonly common: CommonService;
  readonly receiver: AppMessageReceiver;
  readonly config: AppConfig;
  readonly state: AppState;
}

declare global {
  interface Window {
    /** There once every service is. */
    workbench: WorkbenchHandle;
  }
}
