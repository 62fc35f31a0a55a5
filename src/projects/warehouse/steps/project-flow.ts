import { inject } from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { TranslateService } from '@ngx-translate/core';
import { CommonService } from '@core/common/common-service';
import type { FlowRoute } from '@core/flow/flow-route';
import { FlowRun, type FlowGround } from '@core/flow/flow-run';
import { FlowService } from '@core/flow/flow-service';
import type { Step } from '@core/flow/steps';
import { Logger } from '@core/logger';
import { Cursor } from '@core/input/cursor';
import { PageService } from '@core/pages/page-service';
import type { OpenValue } from '@core/records/open';
import { ServiceBase } from '@core/registry/service-base';
import { FormService } from '@core/services/form-service';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import { PACKAGE_VARIABLES } from '@core/state/package-variables';
import { EMPTY, type Observable } from 'rxjs';
import { Bookings } from '../booking/bookings';
import { PASS_DROPPED } from './dropped-pass';
import { flowTools, type FlowTools } from './flow-tools';

/** Lists a flow's steps; called once for each start, so that what it keeps beside them lives as long as the flow. */
type Flow = () => Step<OpenValue, FlowTools>[];

/** Types the steps of a flow by its payload. */
export const flow = <P extends object>(steps: () => Step<P, FlowTools>[]): Flow => steps;

/** What the flow classes of all projects share. */
export class ProjectFlow extends ServiceBase implements FlowGround<FlowTools> {
  readonly flowService = inject(FlowService);
  readonly pageService = inject(PageService);
  readonly formService = inject(FormService);
  readonly appConfig = inject(AppConfig);
  readonly cursor = inject(Cursor);
  readonly appState = inject(AppState);
  readonly packageVariables = inject(PACKAGE_VARIABLES);
  readonly commonService = inject(CommonService);
  readonly translateService = inject(TranslateService);
  readonly logger = inject(Logger);
  readonly snackBar = inject(MatSnackBar);
  readonly bookings = inject(Bookings);

  tools(...given: Parameters<FlowGround<FlowTools>['tools']>): FlowTools {
    return flowTools(this, ...given);
  }

  /** Shows why a pass has ended; completes once the toast has gone. */
  showError(error?: unknown): Observable<never> {
    if (error === PASS_DROPPED) return EMPTY;
    this.bookings.unseen.cutShort();
    return this.commonService.showObservableError(error);
  }
}

/** The flow class of a project: it registers each flow under the project's name, and has a factory for it. */
export function projectFlows<Name extends string>(project: string, flows: Record<Name, Flow>) {
  const names = Object.keys(flows) as Name[];
  const nodePath = (name: Name) => `${project}.KVR.flow:${name}`;
  type Factories = Record<Name, () => FlowRoute>;

  class FlowsOfProject extends ProjectFlow {
    constructor() {
      super();
      this.prepareFlow();
    }

    prepareFlow(): void {
      for (const name of names)
        this.flowService.registerFlow(nodePath(name), () => factories[name].call(this));
    }
  }
  const factories = FlowsOfProject.prototype as unknown as Factories;
  for (const name of names)
    factories[name] = function (this: ProjectFlow) {
      return new FlowRun(nodePath(name), this).start(flows[name]());
    };
  return FlowsOfProject as new () => FlowsOfProject & Factories;
}
