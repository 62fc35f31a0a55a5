/*
 * Gives the project a resource class that adds nothing to ProjectResource.
 */
import { ProjectResource } from '../warehouse/client/project-resource';

export class OrlendReceivingNextHandsetResource extends ProjectResource {}
