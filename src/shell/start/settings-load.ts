import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, tap } from 'rxjs';
import { AppFiles } from '@core/files/app-files';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { NativeAction } from '@core/records/native-action';
import { AppConfig, type AppSettingsFile } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import { KeyboardLift } from './keyboard-lift';

/** Makes the login page useful: texts, the phone shell's way in, and the server list. */
@Injectable({ providedIn: 'root' })
export class SettingsLoad {
  private readonly translateService = inject(TranslateService);
  private readonly appConfig = inject(AppConfig);
  private readonly appState = inject(AppState);
  private readonly receiver = inject(AppMessageReceiver);
  private readonly appFiles = inject(AppFiles);
  private readonly keyboardLift = inject(KeyboardLift);

  /** The files are on their way while the first screen is still being drawn. */
  private readonly files = firstValueFrom(this.readFiles());

  constructor() {
    // `run` reports it.
    this.files.catch(() => undefined);
  }

  async run(): Promise<void> {
    this.listenToPhoneShell();
    await this.files;
  }

  private readFiles() {
    this.appState.lang = this.translateService.getBrowserLang() ?? '';
    const texts = this.translateService.use(this.appState.lang);
    const settings = this.appFiles.readAppSettings().pipe(tap(file => this.takeSettings(file)));
    return forkJoin([texts, settings]);
  }

  private takeSettings(settings: AppSettingsFile): void {
    this.appConfig.serverOptions = (settings.content ?? []).map((option, index) => ({ ...option, index }));
    this.appConfig.importBaseSettings(settings);
  }

  private listenToPhoneShell(): void {
    (globalThis as { messageReceiver?: AppMessageReceiver }).messageReceiver = this.receiver;
    const { receiver, keyboardLift } = this;
    receiver.addListener(NativeAction.Keyboard_Shown, keyboardLift.onKeyboardShown, keyboardLift);
    receiver.addListener(NativeAction.Keyboard_Hidden, keyboardLift.onKeyboardHidden, keyboardLift);
  }
}
