import { projectFlows } from '../warehouse/project-flow';
import { Logout, Main } from '../warehouse/way-home';
import { Login } from './login';
import { ReceivingContainerCancel, ReceivingContainerPrint } from './received-containers';
import { Receiving } from './receiving';

export class OrlendReceivingNextHandsetFlow extends projectFlows('OrlendReceivingNextHandset', {
  Login,
  Logout,
  Main,
  Receiving,
  ReceivingContainerPrint,
  ReceivingContainerCancel,
}) {}
