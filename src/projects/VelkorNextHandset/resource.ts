import { ProjectResource } from '../warehouse/project-resource';

export class VelkorNextHandsetResource extends ProjectResource {}
