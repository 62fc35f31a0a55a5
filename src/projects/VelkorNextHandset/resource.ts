/*
 * Gives the project its own resource class, adding nothing to ProjectResource.
 */
import { ProjectResource } from '../warehouse/client/project-resource';

export class VelkorNextHandsetResource extends ProjectResource {}
