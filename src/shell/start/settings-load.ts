import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppFiles } from '@core/files/app-files';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { NativeAction } from '@core/records/native-action';
import { AppConfig } from '@core/state/app-config';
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

  /** Both files are on their way while the first screen is still being drawn. */
  private readonly texts = this.readTexts();
  private serverList = this.readServerList();

  constructor() {
    // `run` reports it.
    this.serverList.catch(() => undefined);
  }

  async run(): Promise<void> {
    this.listenToPhoneShell();
    // What goes wrong with the list is told in the operator's language.
    await this.texts;
    await this.serverList;
  }

  /** Only "Log in" has to wait for the list. It asks again while there is no server to choose. */
  async awaitServers(): Promise<void> {
    await this.serverList.catch(() => undefined);
    if (!this.appConfig.serverOptions?.length) await (this.serverList = this.readServerList());
  }

  private readTexts(): Promise<unknown> {
    this.appState.lang = this.translateService.getBrowserLang() ?? '';
    return firstValueFrom(this.translateService.use(this.appState.lang));
  }

  private async readServerList(): Promise<void> {
    const settings = await firstValueFrom(this.appFiles.readAppSettings());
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
