/*
 * Pins down what the small expression language of settings and templates yields, refuses and
 * cannot reach. The first group calls `readExpression` directly on one shared scope; the second
 * goes through `Expressions.interpolate`, where text and expressions are mixed and an unknown
 * first name is an error.
 */
import { TestBed } from '@angular/core/testing';
import { AppState } from '../state/app-state';
import { readExpression } from './expression-reader';
import { Expressions } from './expressions';

const scope = {
  context: { $loginUser: { loginName: 'mia', warehouse: { value: 'WH1' } } },
  body: { zones: 'A,B', none: null, qty: 0 },
  url: 'https://update/',
  translate: (key: string) => `<${key}>`,
};

describe('an expression of the settings', () => {
  // In the 'last' row `&&` binds tighter than `||`: null gives way to `0 && 'never'`, which is 0,
  // and that to 'last'. A call on null, as in `body.none.split(',')`, gives undefined without
  // looking for the function.
  it.each([
    ['context.$loginUser.warehouse.value', 'WH1'],
    ["body.zones && body.zones.split(',') || []", ['A', 'B']],
    ["body.missing && body.missing.split(',') || []", []],
    ["body.none || (body.missing || 'no zone')", 'no zone'],
    ["body.none || body.qty && 'never' || 'last'", 'last'],
    ["[body.qty, 'x']", [0, 'x']],
    ["translate('Lot')", '<Lot>'],
    ['url.withoutTrailingSlash()', 'https://update'],
    ["body.none.split(',')", undefined],
    ['context.missing.name', undefined],
    ['missing', undefined],
  ])('reads %s', (text, value) => {
    expect(readExpression(text)(scope)).toEqual(value);
  });

  it.each(['toString', 'body.constructor', 'translate.constructor', 'body.__proto__', 'url.constructor'])(
    'cannot leave its scope through %s',
    text => {
      expect(readExpression(text)(scope)).toBeUndefined();
    },
  );

  // These fail while being read, before there is a scope; in `a[0]` the path ends at `a` and the
  // tokens left over are refused.
  it.each(['', 'a.', 'a b', "'open", 'a = 1', 'f(a', '[a', 'a ||', '1 + 1', 'a[0]'])('refuses "%s"', text => {
    expect(() => readExpression(text)).toThrow('Unreadable expression');
  });

  // Reading succeeds here, and the error comes when the expression is applied to the scope.
  it.each(['body.print()', 'url.constructor()', 'alert()'])('names the unknown function of %s', text => {
    expect(() => readExpression(text)(scope)).toThrow('Unknown function');
  });
});

describe('a text with placeholders', () => {
  it.each([
    ['context.$loginUser.loginName', 'context.$loginUser.loginName'],
    ['${context.$loginUser.loginName}: ${body.qty}${body.absent}', 'mia: 0'],
    [null, ''],
  ])('"%s" reads "%s"', (text, filled) => {
    expect(TestBed.inject(Expressions).interpolate(text, scope)).toBe(filled);
  });

  it('fails when it names what the context lacks', () => {
    expect(() => TestBed.inject(Expressions).interpolate('${nobody.name}', scope)).toThrow('nobody');
  });

  // The name is written after the service exists, so this passes because `evaluationContext` holds
  // the context object itself and not a copy.
  it('sees who has signed in since the start', () => {
    const expressions = TestBed.inject(Expressions);
    TestBed.inject(AppState).context['zone'] = 'B';
    expect(expressions.interpolate('${context.zone}')).toBe('B');
  });
});
