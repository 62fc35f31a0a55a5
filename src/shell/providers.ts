import { OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { FetchBackend, provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  inject,
  provideAppInitializer,
  provideZoneChangeDetection,
  type ApplicationConfig,
} from '@angular/core';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import { RouteReuseStrategy, provideRouter, withRouterConfig } from '@angular/router';
import { DIALOG_COMPONENTS } from '@core/dialogs/dialog-components';
import { PHONE_SHELL_READY } from '@core/host/phone-shell';
import { besideTheCache } from '@core/http/beside-the-cache';
import { readableFailures } from '@core/http/readable-failures';
import { TabRouteReuseStrategy } from '@core/pages/route-reuse';
import { dialogComponents } from '@dialogs/dialog-components';
import { expiredLogin } from '@projects/warehouse/client/expired-login';
import { plainFigures } from '@projects/warehouse/client/plain-figures';
import { routes } from './routes';
import { initAppConfig, initLocator } from './start/start-steps';
import { provideTranslations } from './start/translations';

export const appProviders: ApplicationConfig = {
  providers: [
    // Flows, lists and holders change plain shared records in place: no screen may lag behind them.
    provideZoneChangeDetection({ eventCoalescing: true, runCoalescing: true }),
    // Pages take turns all day long: with the styles of each coming and going, every turn would restyle the screen.
    { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
    provideHttpClient(withInterceptors([readableFailures, expiredLogin, plainFigures, besideTheCache])),
    FetchBackend,
    // The item of the menu that was chosen last can be chosen again.
    provideRouter(routes, withRouterConfig({ onSameUrlNavigation: 'reload' })),
    { provide: RouteReuseStrategy, useExisting: TabRouteReuseStrategy },
    provideTranslations(),
    { provide: DIALOG_COMPONENTS, useValue: dialogComponents },
    // One stacking and one theme for all overlays, on old web views too.
    { provide: OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: false } },
    provideAppInitializer(() => void inject(PHONE_SHELL_READY)),
    provideAppInitializer(initAppConfig),
    provideAppInitializer(initLocator),
  ],
};
