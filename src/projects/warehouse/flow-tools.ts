import type { InjectionToken } from '@angular/core';
import type { FlowService } from '@core/flow/flow-service';
import type { FlowMessage } from '@core/records/flow-message';
import type { AppState, LoginUser } from '@core/state/app-state';
import type { BLUETOOTH_SERVICE } from '@platform/device-services';
import type { StorageService } from '@platform/storage-service';
import { mapValues } from 'es-toolkit';
import type { OrlendReceivingNextHandsetService } from '../OrlendReceivingNextHandset/service';
import type { VelkorNextBaseService } from '../VelkorNextBase/service';
import type { VelkorNextHandsetService } from '../VelkorNextHandset/service';

/** The services that flows call, under the short names by which their steps ask for them. */
const nodePaths = {
  art: 'Runtime.pub.art.service',
  util: 'Runtime.pub.util.service',
  storage: 'Runtime.pub.crossplatform.storage.service',
  bluetooth: 'Runtime.pub.crossplatform.bluetooth.service',
  base: 'VelkorNextBase.KVR.service',
  handset: 'VelkorNextHandset.KVR.service',
  orlend: 'OrlendReceivingNextHandset.KVR.service',
};

type ServiceOf<Token> = Token extends InjectionToken<infer Service extends object> ? Service : never;

interface Services extends Record<keyof typeof nodePaths, object> {
  art: Omit<FlowService, 'showSelectionConfirm'>;
  util: {
    translateChineseToPinyin(message: FlowMessage, body: { contentArray: string[] }): Promise<string[][][]>;
  };
  storage: StorageService;
  bluetooth: ServiceOf<typeof BLUETOOTH_SERVICE>;
  base: VelkorNextBaseService;
  handset: VelkorNextHandsetService;
  orlend: OrlendReceivingNextHandsetService;
}

/** A service as steps call it: they give the body alone, and the message goes with it. */
type Client<Service> = {
  [Name in keyof Service as Name extends `_${string}` ? never : Name]: Service[Name] extends (
    message: FlowMessage,
    ...body: infer Body
  ) => Promise<infer Result>
    ? (...body: Body) => Promise<Result>
    : never;
};

type Clients = { [Name in keyof Services]: Client<Services[Name]> } & {
  art: {
    /** The chosen option; nothing when the operator cancels or there is none. */
    showSelectionConfirm<O>(body: {
      options: O[];
      title?: string;
      settings?: object;
    }): Promise<O | undefined>;
  };
};

/** What the functions of a flow work with. They are made anew for each run of a function. */
export type FlowTools = Clients & {
  /** The signed-in operator. */
  readonly user: LoginUser;
  /** Ends the pass and shows the operator why. */
  stop(text: string): Promise<never>;
  /**
   * Waits for a call without which the flow can go on. Its failure is recorded on the message, and whatever
   * is recorded there is shown.
   */
  optional<R>(call: Promise<R>): Promise<R | undefined>;
  /** Shows the failure of a call and goes on. */
  tryTo<R>(call: Promise<R>): Promise<R | undefined>;
};

/** Where a run that was left behind waits, so that nothing which follows in it happens any more. */
const forever = () => new Promise<never>(() => undefined);

export function flowTools(
  { flowService, appState }: { flowService: FlowService; appState: AppState },
  message: FlowMessage,
  isLive: () => boolean,
): FlowTools {
  const call = async (nodePath: string, body?: unknown) => {
    if (!isLive()) await forever();
    try {
      return await flowService.doInvocation(nodePath, message, body);
    } finally {
      if (!isLive()) await forever();
    }
  };

  const clientOf = (service: string) =>
    new Proxy(
      {},
      { get: (_, operation: string) => (body?: unknown) => call(`${service}:${operation}`, body) },
    );
  const clients = mapValues(nodePaths, clientOf) as Clients;
  const { art } = clients;

  return {
    ...clients,
    get user() {
      return appState.loginUser!;
    },
    stop: text => art.throwError({ error: text }),
    optional: async call => {
      const result = await call.catch(failure => void message.setError(failure));
      if (message.error) await art.showError({ error: message.error });
      return result ?? undefined;
    },
    tryTo: call => call.catch(failure => void art.showError({ error: failure })),
  };
}

/** Thrown to end a pass without a word. */
export const PASS_DROPPED = new Error('The pass ends here');

/**
 * Makes a gate that lets one call through and drops those that follow within `ms`, and the pass with them:
 * a hand that presses twice must not book twice. A flow makes its gate beside its steps, so that it holds for
 * all passes.
 */
export function oncePer(ms: number): <R>(call: () => R) => R {
  let last = -Infinity;
  return call => {
    const now = performance.now();
    if (now - last < ms) throw PASS_DROPPED;
    last = now;
    return call();
  };
}
