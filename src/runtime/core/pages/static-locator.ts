import type { Injector } from '@angular/core';
import type { TranslateService } from '@ngx-translate/core';
import type { CommonService } from '../common/common-service';
import type { DialogKit } from '../dialogs/dialog-kit';
import type { FlowService } from '../flow/flow-service';
import type { Logger } from '../logger';
import type { AppConfig } from '../state/app-config';

/**
 * The services for code that cannot inject them: the helper API which a class marker puts on pages, pagelets
 * and dialogs. This file imports types only, since those services open the very dialogs that carry the API.
 * `dialog`, `snackBar` and `overlay` are absent until the first dialog or toast.
 */
export interface Located extends Partial<Pick<DialogKit, 'dialog' | 'snackBar' | 'overlay'>> {
  injector: Injector;
  logger: Logger;
  translateService: TranslateService;
  appConfig: AppConfig;
  flowService: FlowService;
  commonService: CommonService;
}

/** Filled by `initStaticLocator`, before the first screen. */
export const StaticLocator = {} as Readonly<Located>;
