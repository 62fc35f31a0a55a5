import { projectFlows } from '../warehouse/project-flow';
import { Logout, Main } from '../warehouse/way-home';
import { Login } from './login';

export class OrlendReceivingNextHandsetFlow extends projectFlows('OrlendReceivingNextHandset', {
  Login,
  Logout,
  Main,
}) {}
