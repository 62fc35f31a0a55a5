import { Injectable, inject } from '@angular/core';
import {
  RouteReuseStrategy,
  destroyDetachedRouteHandle,
  type ActivatedRouteSnapshot,
  type DetachedRouteHandle,
} from '@angular/router';
import { AppMessageReceiver, type ReceiverEvent } from '../events/message-receiver';
import { isTabDataKey } from '../records/keys';
import { NativeAction } from '../records/native-action';
import { AppState } from '../state/app-state';
import type { NavLink } from './tabs';

/** Keeps the views of open tabs while they are out of sight; pages of a flow are never kept. */
@Injectable({ providedIn: 'root' })
export class TabRouteReuseStrategy implements RouteReuseStrategy {
  private readonly appState = inject(AppState);
  private readonly views = new Map<string, DetachedRouteHandle>();

  constructor() {
    inject(AppMessageReceiver).addListener(NativeAction.Close_Tab, this.onTabClosed, this);
  }

  shouldDetach(route: ActivatedRouteSnapshot): boolean {
    return !!this.openTabKey(route);
  }

  store(route: ActivatedRouteSnapshot, view: DetachedRouteHandle | null): void {
    const dataKey = route.queryParams['dataKey'];
    if (!dataKey) return;
    if (view) this.views.set(dataKey, view);
    else this.views.delete(dataKey);
  }

  shouldAttach(route: ActivatedRouteSnapshot): boolean {
    const dataKey = this.openTabKey(route);
    return !!dataKey && this.views.has(dataKey);
  }

  retrieve(route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    return this.views.get(route.queryParams['dataKey']) ?? null;
  }

  shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    const { routeConfig, queryParams } = future;
    if (routeConfig !== current.routeConfig) return false;
    // Steps that follow each other may show the same page, and what was entered for one is not for the next.
    if (routeConfig?.data?.['pagePath']) return queryParams['step'] === current.queryParams['step'];
    // The items of the menu share one route, and each choice needs a page of its own to start its flow.
    return routeConfig?.path !== '**';
  }

  private openTabKey(route: ActivatedRouteSnapshot): string | undefined {
    // The main page and all else around a page bear its key as well.
    const isPage = !route.firstChild;
    const dataKey: string | undefined = isPage ? route.queryParams['dataKey'] : undefined;
    return isTabDataKey(dataKey) && this.appState.findNavLinkByQueryParams({ dataKey }) ? dataKey : undefined;
  }

  private async onTabClosed({ response }: ReceiverEvent<{ closeNavItem: NavLink }>): Promise<void> {
    const { dataKey } = response.data!.closeNavItem.queryParams;
    const view = this.views.get(dataKey);
    this.views.delete(dataKey);
    if (view) destroyDetachedRouteHandle(view);
  }
}
