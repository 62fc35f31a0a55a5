import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { FlowRoute } from '../flow/flow-route';
import type { PageNavigation } from '../pages/page-navigation';
import { PageTrail } from '../pages/page-trail';
import type { NavLink } from '../pages/tabs';
import { emptyOut } from '../records/merge';
import type { OpenRecord } from '../records/open';
import type { ServerOption } from './app-config';

/** The signed-in operator; in memory only, since it holds the password. */
export interface LoginUser {
  loginName: string;
  password: string;
  client: string;
  token: string;
  /** The chosen warehouse. */
  warehouse?: { value: string; description: string };
  /** He has to sign in again, and goes on where he was. */
  hasExpired?: true;
}

/** The only state that flows share; everything else travels in their messages. */
export interface AppContext {
  $loginUser?: LoginUser;
  $serverOption?: ServerOption;
  /** Signs the path, time and token of a request; made anew at each sign-in. */
  vyxEncode?: (path: string, time: string, token: string) => string;
  /** By node path; an entry is a fresh copy each time it is read. */
  $pageletSettings?: Readonly<OpenRecord>;
  $role?: string[];
  $functionPermissionMap?: Map<string, Set<string>>;
  [key: string]: unknown;
}

@Injectable({ providedIn: 'root' })
export class AppState {
  /** The same record for the whole run: log-out empties it in place, so that every holder sees it. */
  readonly context: AppContext = {};
  screenClassList: readonly string[] = [];
  /** A tooltip that opens announces its element here, and every other one closes. */
  readonly tooltipExclusiveSubject = new Subject<unknown>();
  readonly navLinks: NavLink[] = [];
  readonly navLinksMap = new Map<string, NavLink[]>();
  activeFlowRoute?: FlowRoute;
  browserFeatures: { webkitdirectory?: boolean } = {};
  queryParams: Record<string, string> = {};
  lang = '';
  private readonly trail = new PageTrail();

  /** The page step on screen. Setting it links the way back, by the running flow's direction. */
  get currentPageNavigation(): PageNavigation | undefined {
    return this.trail.current;
  }

  set currentPageNavigation(step: PageNavigation | undefined) {
    if (step) this.trail.enter(step, this.activeFlowRoute?.direction ?? 'Forward');
  }

  /** Whether showing the step leads to the current page step or one before it. */
  isReturn(step: PageNavigation): boolean {
    return this.trail.isReturn(step, this.activeFlowRoute?.direction ?? 'Forward');
  }

  returnToPageNavigation(step: PageNavigation): void {
    this.trail.returnTo(step);
  }

  get isPortrait(): boolean {
    return this.screenClassList.includes('portrait');
  }

  get isLandscape(): boolean {
    return this.screenClassList.includes('landscape');
  }

  get isHandset(): boolean {
    return this.screenClassList.includes('handset-screen');
  }

  get isTablet(): boolean {
    return this.screenClassList.includes('tablet-screen');
  }

  get isWeb(): boolean {
    return this.screenClassList.includes('web-screen');
  }

  get loginUser(): LoginUser | undefined {
    return this.context.$loginUser;
  }

  set loginUser(user: LoginUser | undefined) {
    this.context.$loginUser = user;
  }

  get serverOption(): ServerOption | undefined {
    return this.context.$serverOption;
  }

  set serverOption(option: ServerOption | undefined) {
    this.context.$serverOption = option;
  }

  get isContextEmpty(): boolean {
    return Object.keys(this.context).length === 0;
  }

  clearContext(): void {
    emptyOut(this.context);
  }

  /** Ends the running flow, if any. */
  clearNavigationState(): void {
    this.activeFlowRoute?.dispose();
    this.activeFlowRoute = undefined;
    this.trail.clear();
  }

  findNavLinkByQueryParams(queryParams: Record<string, unknown>): NavLink | undefined {
    const wanted = Object.entries(queryParams);
    return [this.navLinks, ...this.navLinksMap.values()]
      .flat()
      .find(
        ({ queryParams: own }) =>
          Object.keys(own).length === wanted.length &&
          wanted.every(([key, value]) => own[key as 'dataKey'] === value),
      );
  }
}
