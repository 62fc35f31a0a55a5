import type { InjectionToken } from '@angular/core';
import type { FlowService } from '@core/flow/flow-service';
import type { FlowMessage } from '@core/records/flow-message';
import type { BLUETOOTH_SERVICE } from '@platform/device-services';
import type { StorageService } from '@platform/storage-service';
import { mapValues } from 'es-toolkit';
import type { OrlendReceivingNextHandsetService } from '../../OrlendReceivingNextHandset/service';
import type { VelkorNextBaseService } from '../../VelkorNextBase/service';
import type { VelkorNextHandsetService } from '../../VelkorNextHandset/service';
import type { Call } from '../client/operation';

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

interface ServiceClasses extends Record<keyof typeof nodePaths, object> {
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

export type Services = { [Name in keyof ServiceClasses]: Client<ServiceClasses[Name]> } & {
  art: {
    /** The chosen option; nothing when the operator cancels or there is none. */
    showSelectionConfirm<O>(body: {
      options: O[];
      title?: string;
      settings?: object;
    }): Promise<O | undefined>;
  };
};

/** The services, each of whose operations goes through `call`. */
export function serviceClients(call: (nodePath: string, body?: unknown) => Promise<unknown>): Services {
  const clientOf = (service: string) =>
    new Proxy(
      {},
      { get: (_, operation: string) => (body?: unknown) => call(`${service}:${operation}`, body) },
    );
  return mapValues(nodePaths, clientOf) as Services;
}

/** For a step of a service that calls other services: they get its message. */
export const servicesOf = ({ message, service }: Call): Services =>
  serviceClients((nodePath, body) => service.flowService.doInvocation(nodePath, message, body));
