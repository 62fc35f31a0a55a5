/*
 * Tests the utility service in a real injector where just `AppFiles` is replaced, by a stub that
 * answers with one shared `build` object. The tests cover the comparison of versions, the life of
 * compiled templates in the cache, Base64 and the readings of Chinese characters.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { pause } from '../events/timing';
import { AppFiles } from '../files/app-files';
import { FlowMessage } from '../records/flow-message';
import { AppConfig } from '../state/app-config';
import { UtilService } from './util-service';

const message = new FlowMessage();
/**
 * The tests change this object in place, and the stub hands out the same one, so `toBe` can
 * compare identity.
 */
const build = { version: '' };
let service: UtilService;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [{ provide: AppFiles, useValue: { readAppMetaData: () => of(build) } }],
  });
  service = TestBed.inject(UtilService);
});

// As plain text 1.2.10 would sort before 1.2.6, and 1.10.0 before 1.9.9; these rows hold the
// comparison to numbers.
it.each([
  ['1.2.6', '1.2.10', true],
  ['1.2.6', '1.2.7', true],
  ['1.2.6', '1.2.6', false],
  ['1.10.0', '1.9.9', false],
])('running %s, the terminal offers %s: %s', async (running, newest, offered) => {
  TestBed.inject(AppConfig).applicationVersion = running;
  build.version = newest;
  expect(await service.checkUpdate()).toBe(offered ? build : null);
});

it('compiles a template once for all labels of a print, and anew for those of later on', async () => {
  // The clock is set by hand, so a minute passes without waiting.
  const now = vi.spyOn(performance, 'now');
  const label = { template: 'Lot <%= lot %>', templateKey: 'label' };
  const compiledAt = async (time: number) => {
    now.mockReturnValue(time);
    // The cache looks at the clock once a turn.
    await pause(5);
    return (await service.createTemplate(message, label)).templateFn;
  };
  const first = await compiledAt(1000);
  expect(first({ lot: 'A&B' })).toBe('Lot A&amp;B');
  // 60 seconds after compiling, the same function is still held.
  expect(await compiledAt(61_000)).toBe(first);
  // 90 seconds after compiling it is gone, although it was used 30 seconds before: use does not
  // prolong its life.
  expect(await compiledAt(91_000)).not.toBe(first);
});

// If one of these values served as a key itself, the second call would find the first template and
// print Lot.
it.each([undefined, null, ''])('compiles every template anew whose key is %j', async templateKey => {
  const first = await service.createTemplate(message, { template: 'Lot', templateKey });
  const second = await service.createTemplate(message, { template: 'Pallet', templateKey });
  expect(second.templateFn({})).toBe('Pallet');
  expect(second.templateKey).not.toBe(first.templateKey);
});

it('Base64 keeps Chinese texts', async () => {
  // 第 and 张 lie beyond what `btoa` accepts, and ü takes two bytes in UTF-8, so the text must pass
  // through bytes.
  const str = await service.encodeBase64(message, { str: '第 1 张 ü' });
  expect(str).toBe('56ysIDEg5bygIMO8');
  expect(await service.decodeBase64(message, { str })).toBe('第 1 张 ü');
});

it('gives every reading of a warehouse name', async () => {
  const readings = [['zhong', 'chong'], ['qing'], ['1']];
  expect(await service.translateChineseToPinyin(message, { content: '重庆1' })).toEqual(readings);
  // A list adds one level to the result. The ü of 女 is written as v, which gives nv.
  expect(await service.translateChineseToPinyin(message, { contentArray: ['重庆1', '女'] })).toEqual([
    readings,
    [['nv', 'ru']],
  ]);
  expect(await service.translateChineseToPinyin(message, {})).toBeNull();
});
