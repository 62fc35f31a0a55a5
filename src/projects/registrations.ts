/*
 * Loading this module fills the service registry: each call hands over a node path and a factory.
 * Nothing is exported, so it is imported for that effect alone. Within a project's paths the last
 * part tells its flow, service and resource apart, while `app.design.service` belongs to no
 * project and stands between the flows and the services.
 */
import { inject } from '@angular/core';
import { registerService } from '@core/registry/service-registry';
import { OrlendReceivingNextHandsetFlow } from './OrlendReceivingNextHandset/flows';
import { OrlendReceivingNextHandsetResource } from './OrlendReceivingNextHandset/resource';
import { OrlendReceivingNextHandsetService } from './OrlendReceivingNextHandset/service';
import { VelkorNextBaseFlow } from './VelkorNextBase/flows';
import { VelkorNextBaseResource } from './VelkorNextBase/resource';
import { VelkorNextBaseService } from './VelkorNextBase/service';
import { VelkorNextHandsetFlow } from './VelkorNextHandset/flows';
import { VelkorNextHandsetResource } from './VelkorNextHandset/resource';
import { VelkorNextHandsetService } from './VelkorNextHandset/service';
import { AppDesignService } from './warehouse/client/app-design-service';

// The projects' classes under their node paths, in the order in which the terminal creates them.
registerService('VelkorNextBase.KVR.flow', () => new VelkorNextBaseFlow());
registerService('VelkorNextHandset.KVR.flow', () => new VelkorNextHandsetFlow());
registerService('OrlendReceivingNextHandset.KVR.flow', () => new OrlendReceivingNextHandsetFlow());
// Unlike its neighbours this factory constructs nothing itself but takes the instance from
// Angular's injector. It therefore has to run within an injection context, since `inject` throws
// outside of one.
registerService('app.design.service', () => inject(AppDesignService));
registerService('VelkorNextBase.KVR.service', () => new VelkorNextBaseService());
registerService('VelkorNextHandset.KVR.service', () => new VelkorNextHandsetService());
registerService('OrlendReceivingNextHandset.KVR.service', () => new OrlendReceivingNextHandsetService());
registerService('VelkorNextBase.KVR.resource', () => new VelkorNextBaseResource());
registerService('VelkorNextHandset.KVR.resource', () => new VelkorNextHandsetResource());
registerService('OrlendReceivingNextHandset.KVR.resource', () => new OrlendReceivingNextHandsetResource());
