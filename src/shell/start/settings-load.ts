import { Injectable, Injector, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppFiles } from '@core/common/app-files';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { NativeAction } from '@core/records/native-action';
import { ServiceRegistry } from '@core/registry/service-registry';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import { KeyboardLift } from './keyboard-lift';

/** Makes the login page useful: services, texts, the phone shell's way in, and the server list. */
@Injectable({ providedIn: 'root' })
export class SettingsLoad {
  private readonly injector = inject(Injector);
  private readonly translateService = inject(TranslateService);
  private readonly appConfig = inject(AppConfig);
  private readonly appState = inject(AppState);
  private readonly receiver = inject(AppMessageReceiver);
  private readonly appFiles = inject(AppFiles);
  private readonly keyboardLift = inject(KeyboardLift);

  async run(): Promise<void> {
    this.appState.lang = this.translateService.getBrowserLang() ?? '';
    await import('../services');
    for (const token of ServiceRegistry.values()) this.injector.get(token);
    await firstValueFrom(this.translateService.use(this.appState.lang));
    (globalThis as { messageReceiver?: AppMessageReceiver }).messageReceiver = this.receiver;
    this.receiver.addListener(
      NativeAction.Keyboard_Shown,
      this.keyboardLift.onKeyboardShown,
      this.keyboardLift,
    );
    this.receiver.addListener(
      NativeAction.Keyboard_Hidden,
      this.keyboardLift.onKeyboardHidden,
      this.keyboardLift,
    );
    const settings = await firstValueFrom(this.appFiles.readAppSettings());
    this.appConfig.serverOptions = (settings.content ?? []).map((option, index) => ({ ...option, index }));
    this.appConfig.importBaseSettings(settings);
  }
}
