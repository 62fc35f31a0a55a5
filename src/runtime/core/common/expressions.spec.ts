/*
 * Tests the reader of expressions by itself on a fixed scope, then the Expressions service that
 * fills placeholders in texts with it.
 */
import { TestBed } from '@angular/core/testing';
import { AppState } from '../state/app-state';
import { readExpression } from './expression-reader';
import { Expressions } from './expressions';

const scope = {
  context: { $loginUser: { loginName: 'ann', warehouse: null } },
  body: { zones: 'A,B', none: '', qty: 0 },
  url: 'https://update/',
};

// `&&` binds tighter than `||`: with '' and 0 the sixth row becomes '' || (0 && 'never') || 'C',
// hence 'C'. Inherited names such as `constructor` have no value, since only own properties count.
it.each<[string, unknown]>([
  ['context.$loginUser.loginName', 'ann'],
  ['context.$loginUser.warehouse.value', undefined],
  ["body.zones && body.zones.split(',') || []", ['A', 'B']],
  ["body.none && body.none.split(',') || []", []],
  ["body.absent.split(',')", undefined],
  ["body.none || body.qty && 'never' || 'C'", 'C'],
  ["[body.qty, 'x']", [0, 'x']],
  ['url.withoutTrailingSlash()', 'https://update'],
  ['absent', undefined],
  ['body.constructor', undefined],
  ['toString', undefined],
])('reads %s', (text, value) => {
  expect(readExpression(text)(scope)).toEqual(value);
});

// Refusal comes while reading, before any scope is given: 'a b' leaves a token over, and
// `constructor` is no helper for texts.
it.each(['', 'a b', 'a.', 'a &&', "split('a'", 'a.constructor()', 'a[0]', 'alert(1)', 'a = 1', "['a' 'b']"])(
  'refuses "%s"',
  text => expect(() => readExpression(text)).toThrow('Unreadable expression'),
);

describe('a text with placeholders', () => {
  // Text outside `${}` stays as it is; 0 is written out, while an absent member leaves nothing.
  it.each([
    ['context.$loginUser.loginName', 'context.$loginUser.loginName'],
    ['${context.$loginUser.loginName}: ${body.qty}${body.absent}', 'ann: 0'],
  ])('"%s" reads "%s"', (text, filled) => {
    expect(TestBed.inject(Expressions).interpolate(text, scope)).toBe(filled);
  });

  it('fails when it names what the context lacks', () => {
    expect(() => TestBed.inject(Expressions).interpolate('${nobody.name}', scope)).toThrow('nobody');
  });

  it('sees who has signed in since the start', () => {
    const expressions = TestBed.inject(Expressions);
    // Set after the service exists, so a context copied at its creation would miss it.
    TestBed.inject(AppState).context['zone'] = 'B';
    expect(expressions.interpolate('${context.zone}')).toBe('B');
  });
});
