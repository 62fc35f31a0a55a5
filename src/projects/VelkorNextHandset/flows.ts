import { projectFlows } from '../warehouse/steps/project-flow';
import { Logout, Main } from '../warehouse/steps/way-home';
import { ConnectionSpeedReport } from './connection-speed-report';
import { DirectPutaway } from './direct-putaway';
import { Login } from './login';

export class VelkorNextHandsetFlow extends projectFlows('VelkorNextHandset', {
  ConnectionSpeedReport,
  Login,
  Logout,
  Main,
  DirectPutaway,
}) {}
