import { ApplicationRef, Injectable, inject, type Type } from '@angular/core';
import { Router } from '@angular/router';
import {
  Observable,
  catchError,
  defer,
  filter,
  finalize,
  from,
  ignoreElements,
  lastValueFrom,
  map,
  merge,
  mergeMap,
  of,
  switchMap,
  take,
  takeLast,
  takeUntil,
  tap,
  throwError,
  timer,
} from 'rxjs';
import { v1 as timeBasedId } from 'uuid';
import { BusyScreen } from '../dialogs/busy-screen';
import { AppMessageReceiver } from '../events/message-receiver';
import { RestartableSubject } from '../events/restartable-subject';
import type { FlowPage, FlowRoute } from '../flow/flow-route';
import { firstEntryOfPage } from '../input/cursor-target';
import { InputGate } from '../input/input-gate';
import { Logger } from '../logger';
import { NavigationEventType } from '../records/events';
import { FlowMessage } from '../records/flow-message';
import { tabDataKey } from '../records/keys';
import { deepCopy, emptyOut } from '../records/merge';
import { NativeAction } from '../records/native-action';
import type { OpenRecord, OpenValue } from '../records/open';
import { Failure, ResponseMessage, Unanswered, errorText } from '../records/reply';
import { PAGE_TYPES } from '../registry/app-tokens';
import { BuiltIn } from '../registry/markers';
import { ServiceBase } from '../registry/service-base';
import { AppState } from '../state/app-state';
import type { Refused } from './page-base';
import type { PageNavigation, RouteData } from './page-navigation';
import { isBehind } from './page-trail';
import type { NavLink, TabData } from './tabs';

/** Nobody waits longer for records that are read anew. */
const TRUTH_MS = 2500;

/** What has come of that: other records, or work that is void. */
type Truth = 'changed' | 'void' | undefined;

export const MAIN_PAGE = 'Runtime.pub.page:MainPage';

/** Fills the page's body from the message, or copies the page's result into it. */
export type PageMap = (message: FlowMessage, record: OpenValue) => void;

/** From node paths to the route that shows the page. */
export const routePath = (parent: string, page: string): string =>
  (parent ? `${parent}/${page}` : page).replace(/[.:|]/g, '/').replace(/\/$/, '');

/** A record that is read again has other figures, and is still the same choice. */
const choiceOf = (result: unknown): string =>
  JSON.stringify(result, (_, value) => value?.id?.toString() ?? value?.code ?? value);

/** How the routes refuse an address behind which there is no page. */
export class NoSuchPage extends Error {}

/** Turns the page steps of flows into page visits, and keeps the open tabs. */
@BuiltIn('Runtime', 'pub.page.service')
@Injectable({ providedIn: 'root' })
export class PageService extends ServiceBase {
  private readonly app = inject(ApplicationRef);
  private readonly router = inject(Router);
  private readonly appState = inject(AppState);
  private readonly pageTypes = inject(PAGE_TYPES);
  private readonly receiver = inject(AppMessageReceiver);
  private readonly busyScreen = inject(BusyScreen);
  private readonly gate = inject(InputGate);
  private readonly logger = inject(Logger);
  private readonly routeDataMap = new Map<string, RouteData>();
  private readonly tabDataMap = new Map<string, TabData>();
  private shownPage?: FlowPage;
  private shownPath = '';
  private lastKey = 0;

  findPage(key: string): Type<unknown> | undefined {
    return this.pageTypes.get(key);
  }

  /** The record of one visit; it can be taken once. */
  retriveRouteData(dataKey: string): RouteData | undefined {
    const data = this.routeDataMap.get(dataKey);
    this.routeDataMap.delete(dataKey);
    return data;
  }

  retriveTabData(dataKey: string): TabData | undefined {
    return this.tabDataMap.get(dataKey);
  }

  /** Records hold the operator's message; none may outlive the log-out. */
  forgetRouteData(): void {
    this.routeDataMap.clear();
  }

  createNavigation(
    outlet: string,
    parent: string,
    flowStep: string,
    page: string,
    navigations: Map<string, PageNavigation>,
    setIn: PageMap,
    setOut: PageMap,
    skipOn?: (message: FlowMessage) => boolean,
    onFailure: (error: unknown) => Observable<never> = error => throwError(() => error),
  ): PageNavigation {
    const bodyOf = (message: FlowMessage) => {
      const body: OpenRecord = { cameFrom: step.cameFrom };
      setIn(message, body);
      return body;
    };
    const step: PageNavigation = navigations.get(flowStep) ?? {
      flowStep,
      messageSubject: new RestartableSubject<FlowMessage>(),
      pageSubject: new RestartableSubject<unknown>(),
    };
    step.bodyOf = bodyOf;
    navigations.set(flowStep, step);
    step.messageSubject.completeSubscribers();
    step.pageSubject.completeSubscribers();

    const path = routePath(parent, page);
    const visit = (message: FlowMessage): Observable<unknown> => {
      const before = this.appState.activeFlowRoute?.activePage;
      // A step that is shown again keeps its page, which stays where it is.
      if (before?.navigation !== step) before?.updateAnimationLeaveState();
      // When the work is done a list begins afresh.
      if (!step.cameFrom || this.appState.isReturn(step)) step.cameFrom = {};
      if (this.appState.activeFlowRoute?.direction !== 'Backward') step.cameFrom.view = undefined;
      const body = { ...bodyOf(message), skipOn: skipOn?.(message) };
      const shown = this.navigate(step, path, outlet, message, body);
      const notShown = (failure: Error) => {
        before?.stay();
        return onFailure(
          failure.cause instanceof NoSuchPage
            ? new Failure('Component {{name}} not found', { name: page })
            : failure,
        );
      };
      return merge(step.pageSubject, from(shown).pipe(ignoreElements(), catchError(notShown)));
    };
    const takeResult = (message: FlowMessage, result: unknown) =>
      defer(() => {
        const choice = choiceOf(result);
        // What lies behind another choice is other work.
        if (choice !== step.choice)
          for (const later of navigations.values()) if (isBehind(later, step)) later.cameFrom = undefined;
        step.choice = choice;
        setOut(message, result);
        return of(message);
      }).pipe(
        finalize(() => this.holdScreenWhileWorking()),
        catchError(onFailure),
      );

    step.flowObservable = step.messageSubject.pipe(
      switchMap(message =>
        defer(() => this.comeBack(step, message)).pipe(
          switchMap(() => visit(message)),
          catchError(onFailure),
          mergeMap(result => takeResult(message, result)),
        ),
      ),
    );
    return step;
  }

  /**
   * The work behind the page on screen has failed, and the operator reads why. Mostly he has gone by old records, which
   * are read anew where he took them from. If they are still the same work, the page shows what is true now, and what he
   * has entered stays; else his form ends, and the list comes back, or whatever follows where nothing is left.
   */
  async showTruth(failure: unknown): Promise<void> {
    const route = this.appState.activeFlowRoute;
    const page = route?.activePage;
    let source = page?.navigation;
    while (source && !source.readAgain) source = source.previous;
    if (!page || !source) return;
    this.showAgain(page, { field: (failure as { field?: string }).field ?? '' });
    // Where there was no answer nobody waits for another.
    if (!(failure instanceof Unanswered)) await this.bringUp(page, source, route);
  }

  /**
   * Work that he has left has changed stock: the list on screen is read again, or the next one that comes. A search on
   * screen follows by itself.
   */
  renewList(): void {
    const route = this.appState.activeFlowRoute;
    if (!route) return;
    route.lateBookings.next(route.lateBookings.value + 1);
    if (!route.isWorking && !route.awaited) this.renewStale(route);
  }

  private renewStale(route: FlowRoute, known = route.shownBookings): void {
    const page = route.activePage;
    if (route.lateBookings.value > known && page?.navigation?.isList)
      void this.bringUp(page, page.navigation, route);
  }

  /** Shows what a step reads anew. The operator may go on at an entry meanwhile, but no row moves as he taps. */
  private async bringUp(page: FlowPage, source: PageNavigation, route: FlowRoute): Promise<void> {
    const { message, navigation } = page;
    const release = navigation!.isList && !firstEntryOfPage() ? this.busyScreen.hold() : () => undefined;
    const reading = this.renew(source, message, route).pipe(finalize(release));
    const truth = await lastValueFrom(reading, { defaultValue: undefined });
    // Where all is as it was, the next press is meant, however soon it comes.
    if (truth === 'changed') this.showAgain(page, {});
    if (truth === 'void') source.startOver!(message);
  }

  private showAgain(page: FlowPage, refused: Refused): void {
    const { message, navigation } = page;
    page.initData(navigation!.bodyOf!(message), message, refused);
    this.app.tick();
    this.gate.noteNewScreen(navigation!.isList && refused.field === undefined);
  }

  /**
   * Reads the records anew that a step offers, and takes them over whole or not at all: the operator may go on at any
   * moment, which ends it. What comes late comes no more, since he has gone by what stands there.
   */
  private renew(step: PageNavigation, message: FlowMessage, route: FlowRoute): Observable<Truth> {
    // This reading takes the place of an older one, whose answer may come later.
    route.wentOn.next();
    const lateBookings = route.lateBookings.value;
    if (step.isList) route.askedBookings = lateBookings;
    let isAwaited = true;
    const before = JSON.stringify(message.payload);
    const fresh = message.inBackground();
    const reading = defer(() => step.readAgain!(fresh, () => isAwaited)).pipe(
      map((isStill): Truth => {
        if (step.isList) route.shownBookings = lateBookings;
        const hasChanged = JSON.stringify(fresh.payload) !== before;
        // Else the page on screen goes on with the very records of the payload.
        if (hasChanged) Object.assign(message.payload, fresh.payload);
        if (!isStill && step.startOver) return 'void';
        return hasChanged ? 'changed' : undefined;
      }),
      // He has not asked for it. Of a refusal he has been told already.
      catchError(() => of(undefined)),
    );
    return merge(reading, timer(TRUTH_MS).pipe(map(() => this.busyScreen.letGo() as undefined))).pipe(
      take(1),
      takeUntil(merge(route.wentOn, route.abandoned)),
      finalize(() => (isAwaited = false)),
      // Whatever comes of it may be what ends it.
      takeLast(1),
    );
  }

  /**
   * A list that the operator comes back to is read before it is shown, as on the way there: once it stands there, no row
   * moves under his finger.
   */
  private comeBack(step: PageNavigation, message: FlowMessage): Observable<unknown> {
    const route = this.appState.activeFlowRoute;
    if (!step.isList || route?.direction !== 'Backward') return of(undefined);
    route.awaited = step;
    return this.renew(step, message, route).pipe(
      tap(truth => truth === 'void' && step.startOver!(message)),
      filter(truth => truth !== 'void'),
      finalize(this.busyScreen.hold()),
    );
  }

  /** Shows one visit of a page and reports it on the flow's `eventSource`. */
  async navigate(
    target: PageNavigation,
    path: string,
    outlet: string,
    message: FlowMessage,
    body: OpenRecord,
  ): Promise<void> {
    // Between two pages no field is meant. Taps pass: the way back stays open while a page is slow to load.
    const letKeysIn = this.gate.close((_, isTyping) => !isTyping);
    try {
      await this.show(target, path, outlet, message, body);
    } finally {
      letKeysIn();
    }
  }

  /** A page that has handed over is done with, also between two calls: what it took then would be wiped. */
  private holdScreenWhileWorking(): void {
    const route = this.appState.activeFlowRoute;
    if (route?.isWorking) route.workEnded.pipe(take(1)).subscribe(this.busyScreen.hold());
  }

  private async show(
    target: PageNavigation,
    path: string,
    outlet: string,
    message: FlowMessage,
    body: OpenRecord,
  ): Promise<void> {
    const flowRoute = this.appState.activeFlowRoute;
    const visit: RouteData = { message, body, navigation: target, flowRoute };
    const current = this.appState.currentPageNavigation;
    const returns = this.appState.isReturn(target);
    const [from, to] = returns ? [current?.previous, current] : [current, target];
    const before = this.shownPage;
    if (flowRoute) flowRoute.awaited = undefined;

    flowRoute?.eventSource.next({ type: NavigationEventType.WILL_NAVIGATE, from, to });
    const arrived = await this.route(path, outlet, { ...visit });
    // Replaced by a newer navigation, or its flow was left meanwhile: that one reports for itself.
    if (!arrived || this.appState.activeFlowRoute !== flowRoute) return;

    if (returns) this.appState.returnToPageNavigation(target);
    else this.appState.currentPageNavigation = target;
    const created = flowRoute?.activePage;
    const kept = before && !before.isGone && (!created || created === before) ? before : undefined;
    this.shownPage = kept ?? created;
    flowRoute?.eventSource.next({ type: NavigationEventType.NAVIGATION_DONE, from, to });
    if (kept) {
      // The router keeps the page of a step that is shown again, so the page learns of its new visit here.
      kept.takeVisit(visit, flowRoute);
      kept.initData(body, message);
    }
    // The next scan may be on its way: the page takes it as soon as it is drawn.
    this.busyScreen.update();
    this.app.tick();
    // The same page again, be it for the next step, looks as if it had not taken the label.
    this.gate.noteNewScreen(path === this.shownPath);
    this.shownPath = path;
    // On the way back it has just been read.
    const known = flowRoute?.direction === 'Backward' ? flowRoute.askedBookings : undefined;
    if (flowRoute) this.renewStale(flowRoute, known);
  }

  registerTabData(data: TabData, dataKey: string = timeBasedId()): { dataKey: string } {
    if (!this.tabDataMap.has(dataKey)) this.tabDataMap.set(dataKey, data);
    return { dataKey };
  }

  findNavLinks(outlet?: string): NavLink[] {
    if (!outlet) return this.appState.navLinks;
    const links = this.appState.navLinksMap.get(outlet) ?? [];
    this.appState.navLinksMap.set(outlet, links);
    return links;
  }

  findTabIndex(tab: Pick<NavLink, 'path'>, outlet?: string): number {
    return this.findNavLinks(outlet).findIndex(({ path }) => path === tab.path);
  }

  openTab(
    title: string,
    path: string,
    outlet?: string,
    message = new FlowMessage(),
    body: object = {},
  ): void {
    const links = this.findNavLinks(outlet);
    let tab = links.find(link => link.path === path);
    if (!tab) {
      const [keptMessage, keptBody] = [message.clone(), deepCopy(body)];
      const data: TabData = () => ({ message: keptMessage.clone(), body: deepCopy(keptBody) });
      tab = {
        title,
        path,
        queryParams: this.registerTabData(data, tabDataKey(path)),
        ...(outlet && { route: outlet }),
      };
      links.push(tab);
    }
    this.receiver.onPlainMessage(NativeAction.Open_Tab, ResponseMessage.onSuccess('', tab));
  }

  closeTab(tab: NavLink, outlet?: string): number {
    const navLinks = this.findNavLinks(outlet);
    const index = this.findTabIndex(tab, outlet);
    if (index >= 0) {
      const [closeNavItem] = navLinks.splice(index, 1);
      this.receiver.onPlainMessage(
        NativeAction.Close_Tab,
        ResponseMessage.onSuccess('', { closeNavItem, navLinks }),
      );
    }
    this.tabDataMap.delete(tab.queryParams.dataKey);
    return index;
  }

  closeTabs(outlet?: string): void {
    for (const tab of [...this.findNavLinks(outlet)]) this.closeTab(tab, outlet);
  }

  /** Keys are time stamps; two visits of one millisecond still get two. */
  private keep(visit: RouteData): string {
    this.lastKey = Math.max(Date.now(), this.lastKey + 1);
    const dataKey = String(this.lastKey);
    this.routeDataMap.set(dataKey, visit);
    return dataKey;
  }

  private async route(path: string, outlet: string, visit: RouteData): Promise<boolean> {
    const main = routePath(MAIN_PAGE, '');
    const commands = outlet
      ? [`/${main}`, { outlets: { [outlet]: path.replace(`${main}/`, '').split('/') } }]
      : [`/${path}`];
    const dataKey = this.keep(visit);
    const arrived = visit.flowRoute?.startWork();
    try {
      return await this.router.navigate(commands, {
        queryParams: { dataKey, step: visit.navigation?.flowStep },
        queryParamsHandling: 'merge',
        skipLocationChange: true,
      });
    } catch (cause) {
      this.logger.error(errorText(cause));
      throw new Error('The page cannot be opened', { cause });
    } finally {
      arrived?.();
      this.routeDataMap.delete(dataKey);
      // The router remembers the routes it has left; the operator's message must not stay with them.
      emptyOut(visit);
    }
  }
}
