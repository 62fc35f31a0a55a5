import { InjectionToken, inject } from '@angular/core';
import { AppMessageReceiver } from '../events/message-receiver';
import { AppState } from '../state/app-state';
import { builtInComponentTypeMap, pageComponentTypeMap } from './markers';

/** What lives once in the terminal, under the names by which a host asks the injector for it. */
const named = <T>(name: string, factory: () => T) =>
  new InjectionToken<T>(name, { providedIn: 'root', factory });

export const APP_STATE = named('app.state', () => inject(AppState));
export const MESSAGE_RECEIVER = named('app.message.receiver', () => inject(AppMessageReceiver));
export const PAGE_TYPES = named('app.pageComponentTypeMap.inject', () => pageComponentTypeMap);
export const BUILT_IN_TYPES = named('app.builtInComponentTypeMap.inject', () => builtInComponentTypeMap);
