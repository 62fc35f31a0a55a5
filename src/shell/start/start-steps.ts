/*
 * Fills the shared `AppConfig` with the fixed values of this build and prepares the static
 * locator. Both functions call `inject`, so they have to run inside an injection context.
 */
import { Injector, inject } from '@angular/core';
import { initStaticLocator } from '@core/pages/init-static-locator';
import { AppConfig } from '@core/state/app-config';
import { deployment } from '@core/state/deployment';
import { doPreparation } from '@pagelets/work-chart/chart-preparation';
import { version } from '../../../package.json';

/** The start-up values of this build. */
export function initAppConfig(): void {
  // Keys not named here keep their values; `appOptions` is replaced as a whole, not merged.
  Object.assign(inject(AppConfig), {
    platform: deployment.platform,
    appName: deployment.appName,
    appChannelId: 'harbek',
    applicationId: 'OrlendReceivingNextHandset',
    applicationVersion: version,
    appOptions: { autoLogin: false },
  });
  document.title = deployment.appName;
}

export function initLocator(): void {
  initStaticLocator(inject(Injector));
  doPreparation();
}
