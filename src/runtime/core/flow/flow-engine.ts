import { Injector, inject } from '@angular/core';
import { omitBy } from 'es-toolkit/object';
import { isNil } from 'es-toolkit/predicate';
import { filter, take, takeUntil, timer, type Subscription } from 'rxjs';
import { Dialogs } from '../dialogs/dialogs';
import type { OpenValue } from '../records/open';
import { parseNodePath } from '../registry/node-paths';
import { Session } from '../state/session';
import { AppMessageReceiver } from '../events/message-receiver';
import { RestartableSubject } from '../events/restartable-subject';
import type { InvocationOptions } from '../pages/helper-base';
import { PageService } from '../pages/page-service';
import { NavigationEventType } from '../records/events';
import { FlowMessage } from '../records/flow-message';
import { NativeAction } from '../records/native-action';
import { Failure, ResponseMessage } from '../records/reply';
import { ServiceBase } from '../registry/service-base';
import { ServiceRegistry } from '../registry/service-registry';
import { AppConfig, type ServerOption } from '../state/app-config';
import { AppState } from '../state/app-state';
import { PACKAGE_VARIABLES } from '../state/package-variables';
import type { FlowLoop, FlowRoute } from './flow-route';

/** The methods that tell or ask the operator something. */
const SPEAKS = /^Runtime\.pub\.art\.service:show/;

type ServiceMethod = (message: FlowMessage, body: object) => unknown;

/** Runs one flow at a time and calls services by node path. */
export abstract class FlowEngine extends ServiceBase {
  protected readonly injector = inject(Injector);
  protected readonly appConfig = inject(AppConfig);
  protected readonly appState = inject(AppState);
  protected readonly packageVariables = inject(PACKAGE_VARIABLES);
  protected readonly receiver = inject(AppMessageReceiver);
  protected readonly dialogs = inject(Dialogs);
  private readonly pageService = inject(PageService);
  private readonly session = inject(Session);
  private readonly flowMap = new Map<string, () => FlowRoute>();
  private shown?: Subscription;

  registerFlow(nodePath: string, factory: () => FlowRoute): void {
    this.flowMap.set(nodePath, factory);
  }

  hasService(nodePath?: string | null): boolean {
    return !!this.findMethod(nodePath);
  }

  /** Calls a service method under the loading overlay, unless the message, the options or the body ask otherwise. */
  async doInvocation<T = OpenValue>(
    nodePath: string,
    message: FlowMessage,
    body: OpenValue = {},
    options: InvocationOptions = {},
  ): Promise<T> {
    const method = this.findMethod(nodePath);
    if (!method) throw new Failure('Service {{name}} not found', { name: nodePath });
    const call = () => method(message, body) as T | Promise<T>;
    const progressOptions = body?.progressOptions ?? options.progressOptions;
    const correlationId: string | undefined = body?.correlationId;
    if (progressOptions && correlationId)
      return this.dialogs.showProgress(call, correlationId, omitBy(progressOptions, isNil));
    const { runInBackground = message.isInBackground } = options;
    // They wait for the operator, who may scan again while an error still shows.
    if (SPEAKS.test(nodePath) || (body?.runInBackground ?? runInBackground)) return call();
    return this.dialogs.showLoading(call, this);
  }

  /** As `doInvocation`; nothing is stored under the key. */
  doInvocationWithSavedResult<T = OpenValue>(
    _key: string,
    nodePath: string,
    message: FlowMessage,
    body?: OpenValue,
  ): Promise<T> {
    return this.doInvocation<T>(nodePath, message, body);
  }

  /** Makes a loop anew; the iterations of an older one of that name stop. */
  prepareLoop(name: string, loops: Map<string, FlowLoop>): FlowLoop {
    const older = loops.get(name);
    older?.loopSubject.complete();
    older?.nextSubject.complete();
    const loop: FlowLoop = { loopSubject: new RestartableSubject(), nextSubject: new RestartableSubject() };
    loops.set(name, loop);
    return loop;
  }

  findLoop(name: string, loops: Map<string, FlowLoop>): FlowLoop | undefined {
    return loops.get(name);
  }

  /** Starts a flow, or the running one anew from its first step. */
  navigate(nodePath: string, payload: object = {}, headers: object = {}): void {
    if (this.appState.activeFlowRoute?.nodePath !== nodePath) {
      this.leaveWork();
      this.appState.clearNavigationState();
      this.appState.activeFlowRoute = this.flowMap.get(nodePath)?.();
    }
    const route = this.appState.activeFlowRoute;
    if (!route) return;
    route.direction = 'Forward';
    route.initiator.next(new FlowMessage(payload, headers));
  }

  /** Goes back one page step; on the flow's first page, or before it, this leaves the flow. */
  navigateBack(): void {
    const route = this.appState.activeFlowRoute;
    if (!route) return;
    this.leaveWork();
    const page = route.activePage;
    if (!page) return this.endPass(route);
    route.direction = 'Backward';
    if (page.navigation?.previous) return page.back();
    page.updateAnimationLeaveState();
    this.exitFlow();
  }

  /** Leaves the running flow for the main page. */
  exitFlow(): void {
    const route = this.appState.activeFlowRoute;
    if (!route) return;
    this.leaveWork();
    // Whoever has started it again by then wants to stay.
    const wait = timer(this.appConfig.minuteDuration).pipe(takeUntil(route.initiator));
    wait.subscribe(() => {
      if (this.appState.activeFlowRoute !== route) return;
      this.startAndThen(this.packageVariables.PRESERVED_APP_MAIN_FLOW, {}, () => {
        this.appState.clearNavigationState();
        this.receiver.onPlainMessage(NativeAction.Exit_Flow, ResponseMessage.onSuccess());
      });
    });
  }

  /** A flow that has shown no page is left at its end; a failed sign-in keeps the operator on the login page. */
  endPass(route: FlowRoute): void {
    const { activeFlowRoute, loginUser } = this.appState;
    const isLogin = route.nodePath === this.packageVariables.PRESERVED_APP_LOGIN_FLOW;
    if (activeFlowRoute === route && loginUser && !route.activePage && !isLogin) this.exitFlow();
  }

  doLogin(serverOption: ServerOption, loginName: string, password: string, extra: object = {}): void {
    this.appState.serverOption = serverOption;
    const payload = { serverOption, loginName, password, ...extra };
    this.startAndThen(this.packageVariables.PRESERVED_APP_LOGIN_FLOW, payload, () =>
      this.appState.clearNavigationState(),
    );
    this.appConfig.importSettings(serverOption);
  }

  doLogout(): void {
    this.startAndThen(this.packageVariables.PRESERVED_APP_LOGOUT_FLOW, {}, () => {
      this.session.clearState();
      this.pageService.forgetRouteData();
    });
  }

  /** Starts a flow and acts once its first page is on screen; a newer start takes the place of an older one. */
  private startAndThen(nodePath: string, payload: object, afterShown: () => void): void {
    this.shown?.unsubscribe();
    this.navigate(nodePath, payload);
    this.shown = this.appState.activeFlowRoute?.eventSource
      .pipe(
        filter(({ type }) => type === NavigationEventType.NAVIGATION_DONE),
        take(1),
      )
      .subscribe(afterShown);
  }

  /**
   * Back and Home leave behind what runs behind the page: the server may finish it, but here it shows no
   * page, posts nothing further and no longer blocks the operator.
   */
  private leaveWork(): void {
    this.appState.activeFlowRoute?.abandoned.next();
    this.dialogs.letGo();
  }

  private findMethod(nodePath?: string | null): ServiceMethod | undefined {
    const { parentNodePath, name } = parseNodePath(nodePath ?? '');
    const token = ServiceRegistry.get(parentNodePath);
    if (!token || name in Object.prototype) return undefined;
    const service = this.injector.get(token);
    const method = service?.[name];
    return typeof method === 'function' ? method.bind(service) : undefined;
  }
}
