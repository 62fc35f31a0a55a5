import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { provideTranslations } from '@shell/start/translations';
import chinese from '../../../assets/i18n/zh.json';
import { Logger } from '../logger';
import { Failure, Refusal, Unanswered, errorText } from '../records/reply';
import { FailureTexts } from './failure-texts';

const brokenReply = new TypeError("Cannot destructure property 'openQty' of 'object null' as it is null.");

it.each([
  [new Unanswered('No answer from the server'), '服务器无响应'],
  [new Failure('Service {{name}} not found', { name: 'Test:print' }), '未找到服务 Test:print'],
  ['Function not supported.', '不支持此功能。'],
  // Servers speak as they like.
  [new Refusal('库位 A-01.2 已冻结'), '库位 A-01.2 已冻结'],
  [new Refusal('Loc. A-01.2 is {{frozen}}.'), 'Loc. A-01.2 is {{frozen}}.'],
  [new Refusal(''), '未知错误'],
  [new Refusal(null), '未知错误'],
  [undefined, '未知错误'],
  [404, '404'],
  [brokenReply, '服务器出错'],
  [new RangeError('Invalid time value'), '服务器出错'],
])('tells a Chinese operator of "%s" by "%s", alone and as a reason', (failure, text) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslations()] });
  const logged = vi.spyOn(TestBed.inject(Logger), 'error').mockReturnValue();
  const translator = TestBed.inject(TranslateService);
  translator.setTranslation('zh', chinese);
  translator.use('zh');
  const texts = TestBed.inject(FailureTexts);

  expect(texts.textOf(failure)).toBe(text);
  expect(logged.mock.calls).toEqual(text === '服务器出错' ? [[(failure as Error).message]] : []);
  expect(texts.textOf('No label was printed: {{reason}}', { reason: failure })).toBe(`未打印标签：${text}`);
});

it('names what was not found to whoever reads the log', () => {
  const failure = new Failure('Service {{name}} not found', { name: 'Test:print' });
  expect(errorText(failure)).toBe('Service Test:print not found');
});
