import type { Type } from '@angular/core';
import { registerService } from '@core/registry/service-registry';
import { OrlendReceivingNextHandsetFlow } from './OrlendReceivingNextHandset/flows';
import { OrlendReceivingNextHandsetService } from './OrlendReceivingNextHandset/service';
import { VelkorNextBaseFlow } from './VelkorNextBase/flows';
import { VelkorNextBaseResource } from './VelkorNextBase/resource';
import { VelkorNextBaseService } from './VelkorNextBase/service';
import { VelkorNextHandsetFlow } from './VelkorNextHandset/flows';
import { VelkorNextHandsetService } from './VelkorNextHandset/service';
import { ProjectResource } from './warehouse/project-resource';

/** Reserved for the designer: it has no operations. */
class AppDesignService {}

/** The projects' classes under their node paths, in the order in which the terminal creates them. */
const registrations: [nodePath: string, type: Type<unknown>][] = [
  ['VelkorNextBase.KVR.flow', VelkorNextBaseFlow],
  ['VelkorNextHandset.KVR.flow', VelkorNextHandsetFlow],
  ['OrlendReceivingNextHandset.KVR.flow', OrlendReceivingNextHandsetFlow],
  ['app.design.service', AppDesignService],
  ['VelkorNextBase.KVR.service', VelkorNextBaseService],
  ['VelkorNextHandset.KVR.service', VelkorNextHandsetService],
  ['OrlendReceivingNextHandset.KVR.service', OrlendReceivingNextHandsetService],
  ['VelkorNextBase.KVR.resource', VelkorNextBaseResource],
  ['VelkorNextHandset.KVR.resource', ProjectResource],
  ['OrlendReceivingNextHandset.KVR.resource', ProjectResource],
];

for (const [nodePath, type] of registrations) registerService(nodePath, () => new type());
