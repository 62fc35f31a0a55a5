import { InjectionToken } from '@angular/core';
import { deployment } from './deployment';

/** The fixed names of this build. */
export interface PackageVariables {
  PRESERVED_APP_THEME_CLASS: string;
  PRESERVED_APP_LOGIN_FLOW: string;
  PRESERVED_APP_LOGOUT_FLOW: string;
  PRESERVED_APP_MAIN_FLOW: string;
  PRESERVED_META_CLOUD_URL: string;
  PRESERVED_BUILD_CLOUD_URL: string;
}

export const PACKAGE_VARIABLES = new InjectionToken<PackageVariables>('app.packageVariables', {
  providedIn: 'root',
  factory: () => ({
    PRESERVED_APP_THEME_CLASS: 'responsive-dashboard-theme',
    PRESERVED_APP_LOGIN_FLOW: 'OrlendReceivingNextHandset.KVR.flow:Login',
    PRESERVED_APP_LOGOUT_FLOW: 'OrlendReceivingNextHandset.KVR.flow:Logout',
    PRESERVED_APP_MAIN_FLOW: 'OrlendReceivingNextHandset.KVR.flow:Main',
    PRESERVED_META_CLOUD_URL: deployment.metaCloudUrl,
    PRESERVED_BUILD_CLOUD_URL: deployment.buildCloudUrl,
  }),
});
