/*
 * Exercises helpers from several groups through the one CommonService that lends them, so the
 * lending is tested along with the helpers. Before each test the injector is configured anew, with
 * a translation that puts the text and its values between marks, which lets the validation
 * messages be compared exactly.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { markedTranslation } from '@testing/translation';
import { AppState } from '../state/app-state';
import { CommonService } from './common-service';

let common: CommonService;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), markedTranslation] });
  common = TestBed.inject(CommonService);
});

// In these rows a colon ends the parent path, and the short name stops at the first dot after it.
// Without a colon the last two dotted parts form the name, and the short name is the very last
// part.
it.each([
  ['Terminal.KVR.flow:Login', 'Terminal.KVR.flow', 'Login', 'Login'],
  ['Terminal.KVR.resource', 'Terminal', 'KVR.resource', 'resource'],
  ['service', '', 'service', 'service'],
  ['A.b:C.d', 'A.b', 'C.d', 'C'],
])('splits the node path %s', (path, parentNodePath, name, shortName) => {
  expect(common.parseNodePath(path)).toEqual({ parentNodePath, name });
  expect(common.parseNodeName(path)).toBe(shortName);
});

it('counts ids on in letters and never gives one twice', () => {
  const next = common.uniqueIdGen('T');
  // Makes `calls` calls and gives the last id; `calls` must be at least 1, because 0 would count
  // down past zero and go on looping.
  const after = (calls: number) => {
    while (--calls) next();
    return next();
  };
  // The calls add up: 1, 10 (A), 36 (10), then 36 ** 4 - 1, the last id of four characters. The
  // next one grows to five and starts at 00000, which differs from the earlier ids by its length.
  expect([after(1), after(9), after(26), after(36 ** 4 - 37), after(1)]).toEqual([
    'T-0001',
    'T-000A',
    'T-0010',
    'T-ZZZZ',
    'T-00000',
  ]);
});

it('prints once for two taps, and again after a failure', async () => {
  const print = vi.fn((..._labels: string[]) => Promise.reject(new Error('No printer')));
  const { subject } = common.createThrottle(print);
  subject.next(['A', 'B']);
  subject.next(['C']);
  // The rejection settles only later, so the press is repeated until one gets through; presses
  // dropped before that leave no call behind.
  await vi.waitFor(() => {
    subject.next();
    expect(print).toHaveBeenCalledTimes(2);
  });
  expect(print.mock.calls).toEqual([['A', 'B'], []]);
});

it('forgets the operator at log-out, for everyone who holds the context', () => {
  const { context } = TestBed.inject(AppState);
  const user = { loginName: 'ann', password: 'secret', client: 'c', token: 't-1' };
  const server = {
    settings: { host: 'wms', port: 80 },
    extended: { customerId: 'C', credentials: 'secret' },
  };
  Object.assign(context, { $loginUser: user, $serverOption: server });
  common.saveState();
  expect(common.LocalStorage.get('$loginUser')).toBe('{"loginName":"ann","client":"c"}');
  expect(common.LocalStorage.get('$serverOption')).not.toContain('secret');

  common.setCache('zones', ['A']);
  common.setCookie(common.getAuthenticationCookieName(), 'a-1');
  common.clearState();
  // `context` was taken before the log-out, so this holds only if that same object is emptied, not
  // replaced.
  expect(context).toEqual({});
  expect([common.getCache('zones'), common.LocalStorage.get('$loginUser'), document.cookie]).toEqual([
    undefined,
    null,
    '',
  ]);
});

it('puts the values of every form of a page in its place', () => {
  // `dirtyFields` is defined as non-enumerable, so `toEqual` passes over it and it needs its own
  // check below.
  const written = (values: object, dirtyFields: string[]) => ({
    collectValue: () => Object.defineProperty(values, 'dirtyFields', { get: () => dirtyFields }),
  });
  const forms = new Map([
    ['address.home', written({ city: 'Ulm' }, ['city'])],
    ['', written({ name: 'ann', address: { zip: null } }, ['name'])],
  ]);
  const value = common.collectFormValue(forms)!;
  expect(value).toEqual({ name: 'ann', address: { zip: null, home: { city: 'Ulm' } } });
  expect([value['dirtyFields'], value['address'].home.dirtyFields]).toEqual([['name'], ['city']]);
  // Without the form at the root path there is no value at all, even though another form remains.
  forms.delete('');
  expect(common.collectFormValue(forms)).toBeNull();
});

it('says what is wrong with an entry', () => {
  const errors = { required: true, minlength: { requiredLength: 3 }, odd: 1 };
  expect(common.translateValidationError(errors)).toEqual([
    '«Required {}»',
    '«Length of value is under the lower limit {"requiredLength":3}»',
    '«odd {}»',
  ]);
});

it('names a component that nobody registered', () => {
  expect(() => common.resolveComponent('Widget.Camera')).toThrow(
    expect.objectContaining({ message: 'Component {{name}} not found', values: { name: 'Widget.Camera' } }),
  );
});

it('turns a data address into the bytes it stands for', async () => {
  const blob = common.dataURLToBlob('data:image/png;base64,/wA=');
  expect([blob.type, blob.size]).toEqual(['image/png', 2]);
  // A byte keeps only the low eight bits: 0x141 becomes 0x41, which is "A".
  expect(common.uint8ArrayToString(common.stringToUInt8Array('\u00ff\u0141'))).toBe('\u00ffA');
});
