/*
 * Checks the file reader against a fake HTTP backend and a fake clock: which address each read
 * asks for, how it fails, and what it leaves in the application context. Every test starts from
 * newly built services, with the clock stopped at a fixed time that reappears in the addresses.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { deepCopy } from '../records/merge';
import { AppConfig } from '../state/app-config';
import { AppState } from '../state/app-state';
import { PACKAGE_VARIABLES } from '../state/package-variables';
import { AppFiles, type FunctionItem } from './app-files';

let files: AppFiles;
let server: HttpTestingController;

beforeEach(() => {
  // The clock must be faked before a read is subscribed to, because both the `timestamp` parameter
  // and the timeout depend on it.
  vi.useFakeTimers({ now: 1_700_000_000_000 });
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      {
        provide: PACKAGE_VARIABLES,
        useValue: { PRESERVED_META_CLOUD_URL: '/meta/', PRESERVED_BUILD_CLOUD_URL: '/build' },
      },
    ],
  });
  // These values make up the file names: the dots of 1.2.6 become underscores, and `debug` comes
  // from Angular's development mode. One folder above ends in a slash and the other does not, yet
  // both addresses get a single one.
  Object.assign(TestBed.inject(AppConfig), {
    applicationId: 'Terminal',
    appChannelId: 'north',
    applicationVersion: '1.2.6',
    platform: 'shell',
  });
  files = TestBed.inject(AppFiles);
  server = TestBed.inject(HttpTestingController);
});

it.each([
  ['/meta/Terminal-north-debug-1_2_6.settings.json', () => files.readAppSettings()],
  ['/build/shell/Terminal-north-debug.pkg.json', () => files.readAppMetaData()],
  ['assets/conf/menu.json', () => files.loadMenuOptions()],
  ['assets/files/functions.json', () => files.loadFunctionGroups()],
  ['assets/files/pageletSettings.json', () => files.loadPageletSettings()],
])('reads %s afresh', (address, read) => {
  const received = vi.fn();
  // The request is sent on subscription, so this has to come before `expectOne`.
  read().subscribe(received);
  const call = server.expectOne(`${address}?timestamp=1700000000000`);
  expect(call.request.withCredentials).toBe(false);
  call.flush({ version: '1' });
  expect(received).toHaveBeenCalledExactlyOnceWith({ version: '1' });
});

it('gives up on a settings server that does not answer', () => {
  const failed = vi.fn();
  files.readAppSettings().subscribe({ error: failed });
  // One millisecond short of the ten seconds nothing has failed; the next one completes the wait.
  vi.advanceTimersByTime(9_999);
  expect(failed).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ message: 'Timeout has occurred' }));
});

it('names a file with a comma too many', () => {
  const failed = vi.fn();
  files.loadMenuOptions().subscribe({ error: failed });
  // The body is asked for as text and parsed by the reader itself, which is why the complaint
  // about the menu arrives in place of an HTTP error.
  server.expectOne(({ url }) => url.includes('menu')).flush('[{"type": "group"},]');
  expect(failed).toHaveBeenCalledExactlyOnceWith(new Error('The menu cannot be read'));
});

it('gives every reader of the pagelet settings an entry of its own, and all messages the same record', () => {
  files.loadPageletSettings().subscribe();
  server.expectOne(({ url }) => url.includes('pagelet')).flush({ list: { columns: ['lot'] } });
  const settings = TestBed.inject(AppState).context.$pageletSettings!;
  // Reading `list` runs a getter that returns a fresh copy, so the push changes that copy alone
  // and the next read still gives `['lot']`. `deepCopy` must hand back the very same frozen
  // record, which `toBe` checks by identity.
  settings['list'].columns.push('qty');
  expect({ ...settings }).toEqual({ list: { columns: ['lot'] } });
  expect(deepCopy({ settings }).settings).toBe(settings);
});

it.each([
  [['picker'], [true, true, false, false]],
  [[], [false, false, false, false]],
  [undefined, [false, false, false, false]],
])('opens the functions allowed to the roles %o', (roles, allowed) => {
  Object.assign(TestBed.inject(AppState).context, {
    $role: roles,
    $functionPermissionMap: new Map([
      ['Picking', new Set(['picker', 'chief'])],
      ['Audit', new Set(['chief'])],
    ]),
  });
  const item = (nodePath: string): FunctionItem => ({ displayName: '', type: 'item', nodePath });
  const group = (...subItems: FunctionItem[]): FunctionItem => ({ displayName: '', type: 'group', subItems });
  // With the role picker, the first group is allowed although its Audit item is not, because one
  // allowed item is enough. The empty group stays closed for any roles, as `some` on an empty list
  // is false.
  const items = [group(item('Audit'), item('Picking')), item('Picking'), item('Audit'), group()];
  files.applyFunctionGroupControl(items);
  expect(items.map(({ allowControl }) => allowControl)).toEqual(allowed);
});
