/*
 * Gathers the flows of this project, its own and the shared ones, into one class. The shorthand
 * keys pass each flow on under its import name, so renaming an import changes the key.
 */
import { projectFlows } from '../warehouse/steps/project-flow';
import { Logout, Main } from '../warehouse/steps/way-home';
import { Login } from './login';
import { ReceivingContainerCancel, ReceivingContainerPrint } from './receiving/received-containers';
import { Receiving } from './receiving/receiving';
import { RZNPicking } from './shipment-picking/picking';

export class OrlendReceivingNextHandsetFlow extends projectFlows('OrlendReceivingNextHandset', {
  Login,
  Logout,
  Main,
  Receiving,
  ReceivingContainerPrint,
  ReceivingContainerCancel,
  RZNPicking,
}) {}
