/*
 * Gives StaticLocator its members as getters over the injector handed in. A service is looked up
 * when its member is read, not when this runs.
 */
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { CommonService } from '../common/common-service';
import { FlowService } from '../flow/flow-service';
import { Logger } from '../logger';
import { AppConfig } from '../state/app-config';
import { StaticLocator, type Located } from './static-locator';

/** A step of the start: opens the locator over the root injector. */
export function initStaticLocator(injector: Injector): void {
  const kit = () => injector.get(CommonService).dialogKit;
  // The `-?` demands a getter for every key of `Located`, so one that is forgotten does not
  // compile.
  const services: { [name in keyof Located]-?: () => Located[name] } = {
    injector: () => injector,
    logger: () => injector.get(Logger),
    translateService: () => injector.get(TranslateService),
    appConfig: () => injector.get(AppConfig),
    flowService: () => injector.get(FlowService),
    commonService: () => injector.get(CommonService),
    dialog: () => kit()?.dialog,
    snackBar: () => kit()?.snackBar,
    overlay: () => kit()?.overlay,
  };
  // Without `configurable`, a second call would throw when it defines the same names again.
  for (const [name, get] of Object.entries(services))
    Object.defineProperty(StaticLocator, name, { get, configurable: true });
}
