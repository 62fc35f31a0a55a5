import {
  DestroyRef,
  Component,
  ElementRef,
  inject,
  viewChild,
  type AfterViewInit,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, debounceTime, delay, firstValueFrom, from, switchMap, tap } from 'rxjs';
import { AppFiles } from '@core/files/app-files';
import { PageButtons } from '@core/host/page-buttons';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { later } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { Cursor } from '@core/input/cursor';
import { InputGate } from '@core/input/input-gate';
import { PageBase } from '@core/pages/page-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { NativeAction } from '@core/records/native-action';
import { PageInfo } from '@core/registry/markers';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import { DebounceDirective } from '@core/widgets/debounce';
import { LeadsAway } from '@core/widgets/marks';
import { BACK_IN, SvgIconDirective } from '@core/widgets/svg-icon';
import { Menu, type MenuOption } from './menu';
import { MenuLevel } from './menu-level';

/** The frame of all work: a toolbar, the menu that slides over, and the outlet of the pages. */
@PageInfo('Runtime', 'pub.page:MainPage')
@RuntimeMixin
@Component({
  selector: 'main-page',
  imports: [DebounceDirective, LeadsAway, MatIcon, MenuLevel, RouterOutlet, SvgIconDirective, TranslatePipe],
  templateUrl: './main-page.html',
  styleUrl: './main-page.scss',
  host: { '[attr.mode]': "appState.currentPageNavigation ? 'working' : ''" },
})
export class MainPage extends PageBase implements OnInit, AfterViewInit {
  readonly appState = inject(AppState);
  readonly menuIcon = { name: 'hamburgerCross', easing: BACK_IN, size: { w: 32, h: 32 }, speed: 300 };
  /** Absent until it has loaded. */
  menuOptions?: MenuOption[];
  private readonly appConfig = inject(AppConfig);
  private readonly appFiles = inject(AppFiles);
  private readonly buttons = inject(PageButtons);
  private readonly cursor = inject(Cursor);
  private readonly flowService = inject(FlowService);
  private readonly inputGate = inject(InputGate);
  private readonly menu = inject(Menu);
  private readonly receiver = inject(AppMessageReceiver);
  private readonly destroyRef = inject(DestroyRef);
  private readonly toggleButton = viewChild.required('toggleButton', { read: ElementRef });
  private readonly icon = viewChild.required(SvgIconDirective);
  private readonly appContainer = viewChild.required<ElementRef<HTMLElement>>('appContainer');
  private readonly backKeys = new Subject<void>();
  /** The latest Back did. */
  private hasClosedCover = false;

  constructor() {
    super();
    this.backKeys
      .pipe(debounceTime(this.appConfig.minuteDuration), takeUntilDestroyed())
      .subscribe(() => this.onNavigateBack());
  }

  get hasActiveFlow(): boolean {
    return !!this.appState.activeFlowRoute;
  }

  ngOnInit(): void {
    const { receiver, destroyRef } = this;
    destroyRef.onDestroy(receiver.addListener(NativeAction.Navigate_Back, this.navigateBackApp, this));
    destroyRef.onDestroy(receiver.addListener(NativeAction.Exit_Flow, this.focusToggle, this));
  }

  override ngAfterViewInit(): void {
    later(() => this.prepareUserContent(), this.appConfig.minuteDuration);
  }

  async prepareUserContent(): Promise<void> {
    try {
      await this.showLoading(() => this.loadSetting(), this);
    } catch (failure) {
      // The menu stays closed, and its toggle is the way on.
      this.focusToggle();
      await this.showError(failure);
    }
  }

  /** What loads for a login ends with it. */
  loadSetting(): Promise<unknown> {
    const loading = from(this.menu.load()).pipe(
      tap(options => (this.menuOptions = options)),
      switchMap(() => this.appFiles.loadPageletSettings()),
      delay(this.appConfig.shortDuration),
      tap(() => this.pressToggle()),
      takeUntilDestroyed(this.destroyRef),
    );
    return firstValueFrom(loading, { defaultValue: undefined });
  }

  async navigateBackApp(): Promise<void> {
    this.backKeys.next();
  }

  onNavigateBack(): void {
    // The key that has led here, or has closed what lay over the form, may bounce.
    const isBounce = !this.inputGate.takesBack();
    if (isBounce && (this.hasClosedCover || !this.hasActiveFlow)) return;
    this.hasClosedCover = this.buttons.closeCover();
    // On a busy page the bounce comes late.
    if (this.hasClosedCover) return this.inputGate.noteNewScreen();
    if (!this.hasActiveFlow) this.buttons.exit();
    else if (this.appState.activeFlowRoute?.activePage) this.buttons.navigateBack();
    else this.navigateBack();
  }

  exit(): void {
    this.flowService.doLogout();
  }

  /** A menu that was lost after the sign-in is read again, and then opens by itself. */
  toggleMenu(): void {
    if (this.menuOptions) this.icon().onIconClick();
    else void this.prepareUserContent();
  }

  onToggled(isOpen: boolean): void {
    const menu = this.appContainer().nativeElement;
    this.toggleSelect(menu, isOpen);
    if (!isOpen && this.hasActiveFlow) return;
    this.inputGate.noteNewScreen();
    // Keys alone must do: the menu is worked from its first group on, and opened again from its toggle.
    if (isOpen) this.cursor.moveTo(menu.querySelector<HTMLElement>('.menu button'));
    else this.focusToggle();
  }

  /** An item was chosen: the link starts its work. */
  hideMenu(): void {
    // What went wrong before must not stand over it.
    this.dismissToast();
    this.toggleSelect(this.appContainer().nativeElement, false);
    // Not a press of the toggle, which would open a menu that is sliding away already.
    const icon = this.icon();
    void icon.show(false).then(() => icon.state || this.onToggled(false));
    this.buttons.launchFullScreen();
  }

  private focusToggle(): void {
    this.cursor.moveTo(this.toggleButton());
  }

  private pressToggle(): void {
    this.toggleButton().nativeElement.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  }
}
