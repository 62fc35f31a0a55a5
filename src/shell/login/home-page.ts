import {
  DestroyRef,
  Component,
  inject,
  viewChild,
  type OnInit,
  type AfterViewInit,
  type ElementRef,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, debounceTime } from 'rxjs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { FlowService } from '@core/flow/flow-service';
import { Cursor } from '@core/input/cursor';
import { PageBase } from '@core/pages/page-base';
import { keepAddressPlain } from '@core/pages/plain-address';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { NativeAction } from '@core/records/native-action';
import { Unanswered, errorText } from '@core/records/reply';
import { PageInfo } from '@core/registry/markers';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import { RestOfTerminal } from '../start/rest-of-terminal';
import { SettingsLoad } from '../start/settings-load';

/** Where an operator was when his login expired. This page is there before the login is forgotten. */
function placeLeft({ loginUser, serverOption }: AppState) {
  if (!loginUser?.hasExpired) return undefined;
  const { loginName, warehouse } = loginUser;
  return { loginName, warehouse, server: serverOption?.index };
}

/**
 * The first screen: who signs in, and to which warehouse server. Its fields are plain elements, since everything
 * that this page needs delays the start.
 */
@PageInfo('Runtime', 'pub.page:HomePage')
@RuntimeMixin
@Component({
  selector: 'home-page',
  imports: [TranslatePipe],
  templateUrl: './home-page.html',
  styleUrl: './home-page.scss',
})
export class HomePage extends PageBase implements OnInit, AfterViewInit {
  readonly appConfig = inject(AppConfig);
  readonly authTypes = [
    { name: 'LDAP', value: 'ldap' },
    { name: 'WMS', value: '*' },
  ];
  authType = 'ldap';
  loginName = '';
  password = '';
  /** The operator wanted to log in; what is missing shows from then on. */
  protected isTried = false;
  /** Why the last login has not begun. */
  protected serverFault = '';
  /** Fields that had the cursor and lost it. */
  protected readonly leftFields = new Set<HTMLInputElement>();
  private readonly cursor = inject(Cursor);
  private readonly flowService = inject(FlowService);
  private readonly restOfTerminal = inject(RestOfTerminal);
  private readonly settingsLoad = inject(SettingsLoad);
  private readonly appState = inject(AppState);
  private readonly receiver = inject(AppMessageReceiver);
  private readonly destroyRef = inject(DestroyRef);
  private readonly nameInput = viewChild.required<ElementRef<HTMLInputElement>>('nameInput');
  private readonly passwordInput = viewChild.required<ElementRef<HTMLInputElement>>('passwordInput');
  private readonly left = placeLeft(this.appState);
  private chosenServer?: number;
  private readonly submissions = new Subject<void>();
  private readonly backKeys = new Subject<void>();

  constructor() {
    super();
    keepAddressPlain();
    const { shortDuration, minuteDuration } = this.appConfig;
    this.submissions
      .pipe(debounceTime(shortDuration), takeUntilDestroyed())
      .subscribe(() => this.startLogin());
    this.backKeys.pipe(debounceTime(minuteDuration), takeUntilDestroyed()).subscribe(() => this.onExitApp());
  }

  get serverOptionIndex(): number {
    return this.chosenServer ?? this.ownPlace?.server ?? 0;
  }

  set serverOptionIndex(index: number) {
    this.chosenServer = index;
  }

  /** Absent while the server list is empty. */
  get serverOption() {
    return this.appConfig.serverOptions?.[this.serverOptionIndex];
  }

  ngOnInit(): void {
    this.destroyRef.onDestroy(this.receiver.addListener(NativeAction.Navigate_Back, this.exitApp, this));
  }

  override ngAfterViewInit(): void {
    this.cursor.moveTo(this.nameInput());
  }

  doLogin(event: Event): void {
    event.preventDefault();
    this.isTried = true;
    if (this.loginName && this.password) this.submissions.next();
  }

  protected isMissing(field: HTMLInputElement): boolean {
    return !field.value && (this.isTried || this.leftFields.has(field));
  }

  /** Enter leads on; the browser would submit the form instead. */
  focusInput(event: Event, target: HTMLInputElement): void {
    event.stopPropagation();
    event.preventDefault();
    this.cursor.moveTo(target);
  }

  async exitApp(): Promise<void> {
    this.backKeys.next();
  }

  onExitApp(): void {
    if (this.appState.isContextEmpty) void this.flowService.exitApp();
    // A sign-in that takes too long is given up.
    else this.navigateBack();
  }

  /** Whoever signs in again goes on where he was; anybody else begins where all do. */
  private get ownPlace() {
    const { left, password } = this;
    const [name, typed] = [left?.loginName, this.loginName].map(name => name?.toLowerCase());
    // Once a password follows, the name is whole.
    const isHis = password ? name === typed : name?.startsWith(typed!);
    return isHis ? left : undefined;
  }

  private async startLogin(): Promise<void> {
    const { loginName, password, authType } = this;
    // If it is refused, the next password takes the place of this one.
    this.cursor.moveTo(this.passwordInput());
    this.serverFault = '';
    try {
      await this.showLoading(() => this.restOfTerminal.load(), this);
    } catch (failure) {
      // The server is there, but not what belongs to this page. In a phone shell, the address is no file to reload.
      if (!(failure instanceof Unanswered)) return location.replace(`index.html${location.search}`);
      // Toasts may not have come either.
      this.serverFault = errorText(failure);
      return this.cursor.hideKeyboard();
    }
    try {
      await this.showLoading(() => this.settingsLoad.awaitServers(), this);
    } catch (failure) {
      return this.showError(failure);
    }
    // What went wrong before must not stand over this attempt.
    this.dismissToast();
    const { serverOption, ownPlace } = this;
    // Another server has other warehouses.
    const currentWarehouse = ownPlace?.server === serverOption?.index ? ownPlace?.warehouse : undefined;
    if (!serverOption) this.serverFault = 'This field is required';
    else this.flowService.doLogin(serverOption, loginName, password, { authType, currentWarehouse });
  }
}
