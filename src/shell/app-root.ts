/*
 * Puts theme and screen-size classes on the page and loads in the background what a sign-in will
 * wait for. The theme is set in the constructor, the screen classes follow from the breakpoint
 * observer once the component initialises, and both pass through one swap that also reaches the
 * overlay container. AppState holds the screen classes, the component its theme. Loading starts
 * after the first view: settings first, the rest when the browser is idle.
 */
import { BreakpointObserver } from '@angular/cdk/layout';
import { OverlayContainer } from '@angular/cdk/overlay';
import { Component, ElementRef, Input, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIconRegistry } from '@angular/material/icon';
import { DomSanitizer } from '@angular/platform-browser';
import { RouterOutlet } from '@angular/router';
import { Device } from '@core/host/device';
import { later } from '@core/events/timing';
import { PageBase } from '@core/pages/page-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { ScreenBreakpoints, ScreenClassMap } from '@core/records/screen';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import { PACKAGE_VARIABLES } from '@core/state/package-variables';
import { RestOfTerminal } from './start/rest-of-terminal';
import { ScreenSlide } from './start/screen-slide';
import { SettingsLoad } from './start/settings-load';

/** The frame around everything; it lives as long as the terminal. */
@RuntimeMixin
@Component({
  selector: 'app-root',
  imports: [RouterOutlet, ScreenSlide],
  template: '<div class="bg" screenSlide><router-outlet /></div>',
  styles: ':host, .bg { position: absolute; width: 100%; height: 100%; overflow: hidden; }',
})
export class AppRoot extends PageBase implements OnInit {
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly overlays: HTMLElement = inject(OverlayContainer).getContainerElement();
  private readonly appConfig = inject(AppConfig);
  private readonly appState = inject(AppState);
  private readonly settingsLoad = inject(SettingsLoad);
  private readonly restOfTerminal = inject(RestOfTerminal);
  /**
   * Without an argument takeUntilDestroyed works only in an injection context, so the stream is
   * built here although ngOnInit subscribes to it.
   */
  private readonly screens = inject(BreakpointObserver).observe(ScreenBreakpoints).pipe(takeUntilDestroyed());
  private shownTheme = '';

  constructor() {
    super();
    for (const name of ['expand', 'collapse']) {
      const file = inject(DomSanitizer).bypassSecurityTrustResourceUrl(`assets/images/${name}.svg`);
      inject(MatIconRegistry).addSvgIcon(name, file);
    }
    this.themeClass = inject(PACKAGE_VARIABLES).PRESERVED_APP_THEME_CLASS || 'lumora-dark-theme';
    this.appState.browserFeatures = inject(Device).getSupportedBrowserFeature();
    // Of a repeated parameter the last one wins: ?a=1&a=2 gives { a: '2' }.
    this.appState.queryParams = Object.fromEntries(new URLSearchParams(location.search));
  }

  @Input('theme-class')
  get themeClass(): string {
    return this.shownTheme;
  }

  /**
   * An empty theme leaves the present one in place. The name must be a single class, as
   * classList.add throws on a space.
   */
  set themeClass(theme: string) {
    if (!theme) return;
    this.swapClasses(this.element.parentElement!, [this.shownTheme], [theme]);
    this.shownTheme = theme;
  }

  get screenClassList(): readonly string[] {
    return this.appState.screenClassList;
  }

  set screenClassList(classes: readonly string[]) {
    if (!classes.length) return;
    this.swapClasses(this.element, this.screenClassList, classes);
    this.appState.screenClassList = classes;
  }

  ngOnInit(): void {
    this.screens.subscribe(({ breakpoints }) => {
      // The first match in the order of ScreenBreakpoints wins; without one the classes stay. A
      // breakpoint 'a, b' is reported as 'a' and 'b' and matches when either is true.
      const current = ScreenBreakpoints.find(query => isMatched(query, breakpoints));
      if (current) this.screenClassList = ScreenClassMap.get(current)!;
    });
  }

  override ngAfterViewInit(): void {
    later(() => this.prepareRunning(), this.appConfig.minuteDuration);
  }

  /**
   * A failure of the settings is shown and goes no further, so the rest is still queued.
   */
  private async prepareRunning(): Promise<void> {
    // Nothing covers the login page meanwhile: a badge may be scanned at once.
    await this.settingsLoad.run().catch(failure => void this.showError(failure));
    // What fails to load is the sign-in's to deal with.
    requestIdleCallback(() => this.restOfTerminal.load().catch(() => undefined));
  }

  /** Overlays hang beside the root element, so they wear the same classes. */
  private swapClasses(element: HTMLElement, before: readonly string[], after: readonly string[]): void {
    for (const { classList } of [element, this.overlays]) {
      // The first theme replaces '', on which classList.remove would throw, hence the filter.
      // Removing comes first so that a class in both lists survives: from ['a', 'b'] to ['b', 'c']
      // the element ends with b and c.
      classList.remove(...before.filter(Boolean));
      classList.add(...after);
    }
  }
}

/** The observer reports each media query of a breakpoint apart. */
const isMatched = (breakpoint: string, reported: Record<string, boolean>): boolean =>
  breakpoint.split(',').some(query => reported[query.trim()]);
