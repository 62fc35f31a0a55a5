import { Injectable } from '@angular/core';
import { AppFiles } from './app-files';
import { Bytes } from './bytes';
import { Conditions } from './conditions';
import { Cookies } from './cookies';
import { Device } from './device';
import { Dialogs } from './dialogs';
import { Expressions } from './expressions';
import { FormValues } from './form-values';
import { HttpOperations } from './http-operations';
import { Lists } from './lists';
import { LocalFiles } from './local-files';
import { NamedTemplates } from './named-templates';
import { NativeBridge } from './native-bridge';
import { NodePaths } from './node-paths';
import { PageButtons } from './page-buttons';
import { Session } from './session';
import { SharedCache } from './shared-cache';
import { Throttles } from './throttles';
import { UniqueIds } from './unique-ids';
import { withMembersOf } from './with-members-of';

/**
 * The front that pages, pagelets and projects know: it lends every public member of the groups below. A new
 * method in a group is reachable here at once. Inside core each part injects the group that it needs.
 */
@Injectable({ providedIn: 'root' })
export class CommonService extends withMembersOf(
  HttpOperations,
  Cookies,
  LocalFiles,
  NodePaths,
  NamedTemplates,
  Expressions,
  SharedCache,
  Throttles,
  UniqueIds,
  Lists,
  Bytes,
  Device,
  Dialogs,
  Conditions,
  AppFiles,
  Session,
  FormValues,
  NativeBridge,
  PageButtons,
) {}
