import type { Type } from '@angular/core';
import { emptyArgumentList } from '../records/keys';

/** Describes one argument of a service method. */
export interface ArgumentInfo {
  name: string;
  type: string;
  desc?: string;
  required?: boolean;
}

export interface MethodInfo {
  desc: string;
  name: string;
  args: readonly ArgumentInfo[];
  result: { desc?: string; type: string } | null;
}

/** Stored on every service class under "@BuiltIn". */
export interface ServiceInfo {
  pkg: string | null;
  relative: string | null;
  /** "all", or the host kinds whose variant the class is. */
  platform: string | string[] | null;
  /** False marks a variant whose methods do nothing on its hosts. */
  effective: boolean | null;
  service: MethodInfo[];
}

export interface NodeInfo {
  pkg: string;
  relative: string;
}

const SERVICE = '@BuiltIn';
const COMPONENT = '@BuiltInComponent';
const PAGE = '@PageInfo';

/** From "package.relative" to the component or page class; filled while the classes load. */
export const builtInComponentTypeMap = new Map<string, Type<unknown>>();
export const pageComponentTypeMap = new Map<string, Type<unknown>>();

const ownServiceInfo = (type: object): ServiceInfo => {
  if (!Object.hasOwn(type, SERVICE)) {
    Reflect.set(type, SERVICE, { pkg: null, relative: null, platform: null, effective: null, service: [] });
  }
  return Reflect.get(type, SERVICE);
};

const argument =
  (required: boolean) =>
  (name: string, type: string, desc?: string): ArgumentInfo => ({ name, type, desc, required });

/** Describe the arguments of a marked method: `[required('record', 'object')]`. */
export const required = argument(true);
export const optional = argument(false);

/** Marks a service class; it completes the record that the markers of its methods have started. */
export function BuiltIn(
  pkg: string,
  relative: string,
  platform: string | string[] = 'all',
  effective = true,
) {
  return (type: object): void =>
    void Object.assign(ownServiceInfo(type), { pkg, relative, platform, effective });
}

export function BuiltInMethod(
  desc: string,
  args: readonly ArgumentInfo[] = emptyArgumentList,
  result: MethodInfo['result'] = null,
) {
  return (prototype: object, name: string): void =>
    void ownServiceInfo(prototype.constructor).service.push({ desc, name, args, result });
}

const marker =
  (key: string, types: Map<string, Type<unknown>>) =>
  (pkg: string, relative: string) =>
  (type: Type<unknown>) => {
    types.set(`${pkg}.${relative}`, type);
    Reflect.set(type, key, { pkg, relative } satisfies NodeInfo);
  };

export const BuiltInComponent = marker(COMPONENT, builtInComponentTypeMap);
export const PageInfo = marker(PAGE, pageComponentTypeMap);

export const serviceInfo = (type: object): ServiceInfo | undefined => Reflect.get(type, SERVICE);
export const componentInfo = (type: object): NodeInfo | undefined => Reflect.get(type, COMPONENT);
export const pageInfo = (type: object): NodeInfo | undefined => Reflect.get(type, PAGE);

export const isPage = (value: unknown): value is Type<unknown> =>
  typeof value === 'function' && !!pageInfo(value);

/**
 * A page around the terminal may listen to what the terminal is made of: it sets one of these global
 * functions and is handed the record of every service, page or component that comes to life.
 */
export function announce(
  hook: 'addServiceRegistration' | 'addPageRegistration' | 'addComponentRegistration',
  info: ServiceInfo | NodeInfo | undefined,
): void {
  const listener: unknown = Reflect.get(globalThis, hook);
  if (info && typeof listener === 'function') listener(info);
}
