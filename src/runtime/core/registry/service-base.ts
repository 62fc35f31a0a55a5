import { announce, serviceInfo } from './markers';

/** The base of every runtime and project service. */
export abstract class ServiceBase {
  constructor() {
    announce('addServiceRegistration', serviceInfo(this.constructor));
  }
}
