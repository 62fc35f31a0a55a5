import { ServiceBase } from '@core/registry/service-base';
import type { FlowMessage } from '@core/records/flow-message';

/** Lends out what a project's pagelets and services share, each made on the first request and then kept. */
export class ProjectResource extends ServiceBase {
  private readonly resourceMap = new Map<string, unknown>();

  getResource<T = unknown>(message: FlowMessage, params: unknown, name: string): T {
    const resource = this.resourceMap.get(name) ?? this.createResource(message, params, name);
    if (resource != null) this.resourceMap.set(name, resource);
    return resource as T;
  }

  /** Null for a name that the project does not know. */
  createResource(_message: FlowMessage, _params: unknown, _name: string): unknown {
    return null;
  }
}
