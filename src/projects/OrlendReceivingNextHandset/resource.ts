import { ProjectResource } from '../warehouse/project-resource';

export class OrlendReceivingNextHandsetResource extends ProjectResource {}
