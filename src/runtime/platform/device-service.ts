import { inject, type InjectionToken } from '@angular/core';
import { NativeBridge } from '@core/host/native-bridge';
import { hostKind, type HostKind } from '@core/host/phone-shell';
import type { NativeAction } from '@core/records/native-action';
import type { OpenValue } from '@core/records/open';
import { BuiltIn, BuiltInMethod, type ArgumentInfo } from '@core/registry/markers';
import { ServiceBase } from '@core/registry/service-base';
import { registerService } from '@core/registry/service-registry';

type Answer<B> = (body: B) => Promise<OpenValue>;

/** Sets up what one host does for a method. It runs once, when the service is created, and may `inject()`. */
export type Cell<B = OpenValue> = () => Answer<B>;

/** One method of a device service. A host without a cell does not have the method. */
export interface DeviceMethod<B = OpenValue> {
  desc: string;
  /** A function where the hosts describe them differently. */
  args?: readonly ArgumentInfo[] | ((host: HostKind) => readonly ArgumentInfo[]);
  browser?: Cell<B>;
  desktop?: Cell<B>;
  shell?: Cell<B>;
}

const cellOf = { browser: 'browser', 'desktop-shell': 'desktop', 'phone-shell': 'shell' } as const;

type DeviceService<Methods> = {
  [Name in keyof Methods]: Methods[Name] extends DeviceMethod<infer B>
    ? (message: unknown, body: B) => Promise<OpenValue>
    : never;
};

/** The hosts that the published record of the service names together; any other host stands alone. */
interface SharedVariant {
  platform: 'all' | HostKind | HostKind[];
  /** False where the service does nothing useful. */
  effective?: boolean;
}

/** Asks the phone shell for an action; `args` makes its argument list from the body. */
export const native =
  <B>(action: NativeAction, args: (body: B) => unknown[] = () => []): Cell<B> =>
  () => {
    const call = inject(NativeBridge).bridgePromise(action);
    return body => call(...args(body));
  };

const unsupported: Cell = () => async () => {
  throw new Error('Function not supported.');
};

/** Builds and registers a service that reaches the device. The host is settled when it is created. */
export function deviceService<Methods extends Record<string, DeviceMethod>>(
  relative: `pub.crossplatform.${string}.service`,
  methods: Methods,
  shared?: SharedVariant,
): InjectionToken<DeviceService<Methods>> {
  return registerService(`Runtime.${relative}`, () => {
    const host = hostKind();
    class Variant extends ServiceBase {}
    for (const [name, { desc, args, ...cells }] of Object.entries(methods)) {
      const answer = (cells[cellOf[host]] ?? unsupported)();
      const method = async (_message: unknown, body: unknown) => answer(body ?? {});
      Object.defineProperty(Variant.prototype, name, { value: method });
      BuiltInMethod(desc, typeof args === 'function' ? args(host) : args)(Variant.prototype, name);
    }
    const { platform, effective }: SharedVariant =
      shared?.platform === 'all' || shared?.platform.includes(host) ? shared : { platform: host };
    BuiltIn('Runtime', relative, platform, effective)(Variant);
    return new Variant() as DeviceService<Methods>;
  });
}
