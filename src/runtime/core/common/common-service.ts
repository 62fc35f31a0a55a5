import { Injectable } from '@angular/core';
import { AppFiles } from '../files/app-files';
import { Bytes } from './bytes';
import { Conditions } from '../conditions/conditions';
import { Cookies } from '../http/cookies';
import { Device } from '../host/device';
import { Dialogs } from '../dialogs/dialogs';
import { Expressions } from '../expressions/expressions';
import { FormValues } from '../holders/form-values';
import { Hotkeys } from '../input/hotkeys';
import { HttpOperations } from '../http/http-operations';
import { Lists } from './lists';
import { LocalFiles } from '../files/local-files';
import { NamedTemplates } from '../registry/named-templates';
import { NativeBridge } from '../host/native-bridge';
import { NodePaths } from '../registry/node-paths';
import { PageButtons } from '../host/page-buttons';
import { PageletDialogs } from '../dialogs/pagelet-dialogs';
import { PlainRecords } from '../records/plain-records';
import { Session } from '../state/session';
import { SharedCache } from './shared-cache';
import { Throttles } from './throttles';
import { UniqueIds } from './unique-ids';
import { ValueChecks } from '../input/value-checks';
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
  PageletDialogs,
  Conditions,
  AppFiles,
  Session,
  FormValues,
  NativeBridge,
  PageButtons,
  Hotkeys,
  ValueChecks,
  PlainRecords,
) {
  constructor() {
    super();
    this.hotkeyOwner = this;
  }
}
