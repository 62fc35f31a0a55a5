/*
 * Reads the data of the active route once the view is ready and hands it on as a flow start or a
 * new tab. A flow takes precedence over a page. Payload and headers are resolved against the
 * shared context at once, while the call itself is deferred, so later changes to the context's own
 * entries do not reach them.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { cloneDeepWith } from 'es-toolkit';
import { Expressions } from '@core/expressions/expressions';
import { PageButtons } from '@core/host/page-buttons';
import { later } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { PageBase } from '@core/pages/page-base';
import { PageService } from '@core/pages/page-service';
import { keepAddressPlain } from '@core/pages/plain-address';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { HIDE_NAVIGATION_BAR_HEADER_KEY } from '@core/records/keys';
import { PageInfo } from '@core/registry/markers';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';

/** What a menu route tells the blank page. */
export interface FlowRouteData {
  flowNodePath?: string;
  preventFullScreen?: boolean;
  hideNavigationBar?: boolean;
  /** A page to open as a tab when the route names no flow. */
  pagePath?: string;
  pageTitle?: string;
  route?: string;
  /** Templates of the flow's start payload and headers, filled from the shared context. */
  payload?: Record<string, unknown>;
  headers?: Record<string, unknown>;
}

/** The empty page that turns a route into work; with a route that names nothing it just fills the space. */
@PageInfo('Runtime', 'pub.page:BlankPage')
@RuntimeMixin
@Component({ selector: 'blank-page', template: '', styles: ':host { display: block; height: 100%; }' })
export class BlankPage extends PageBase {
  private readonly route = inject(ActivatedRoute);
  private readonly flowService = inject(FlowService);
  private readonly pageService = inject(PageService);
  private readonly expressions = inject(Expressions);
  private readonly buttons = inject(PageButtons);
  private readonly appConfig = inject(AppConfig);
  private readonly appState = inject(AppState);

  constructor() {
    super();
    keepAddressPlain();
  }

  override ngAfterViewInit(): void {
    const data: FlowRouteData = this.route.snapshot.data;
    if (data.flowNodePath) return this.startFlow(data.flowNodePath, data);
    if (!data.pagePath) return;
    const { pageTitle = '', pagePath, route } = data;
    later(() => this.pageService.openTab(pageTitle, pagePath, route, this.message, this.body));
  }

  private startFlow(nodePath: string, data: FlowRouteData): void {
    const payload = this.fill(data.payload);
    // Spread order decides: a context entry overrides a route header of the same name. The result
    // is a new object, so the navigation flag set next stays out of the shared context.
    const headers = { ...this.fill(data.headers), ...this.appState.context };
    if (data.hideNavigationBar) headers[HIDE_NAVIGATION_BAR_HEADER_KEY] = true;
    later(() => {
      if (!data.preventFullScreen) this.buttons.launchFullScreen();
      this.flowService.navigate(nodePath, payload, headers);
    }, this.appConfig.minuteDuration);
  }

  /**
   * Returns a deep copy, which leaves the route's own template unchanged for the next visit. For
   * anything but a string the callback gives undefined, which tells cloneDeepWith to go on copying
   * inwards; so { names: ['${$loginUser.loginName}'], size: 2 } keeps its array and its number,
   * and only the string is interpolated. A missing template gives {}.
   */
  private fill(template: Record<string, unknown> = {}): Record<string, unknown> {
    return cloneDeepWith(template, value =>
      typeof value === 'string' ? this.expressions.interpolate(value, this.appState.context) : undefined,
    );
  }
}
