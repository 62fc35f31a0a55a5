/*
 * These tests fix what two compilers of settings text accept and produce. The first block compiles
 * an expression and applies it to one shared scope; the second fills compiled templates with
 * records. Unreadable text has to throw from the compile call itself, before any scope or record
 * is given.
 */
import { compileExpression } from './expression';
import { compileTextTemplate } from './text-template';

describe('an expression of the settings', () => {
  const scope = {
    context: { $loginUser: { loginName: 'mia', warehouse: { value: 'WH1' } } },
    body: { currentZone: 'A,B', none: null },
    translate: (key: string) => `<${key}>`,
  };

  // A step through a missing or null member gives undefined instead of throwing, which lets `||`
  // supply the fallback: `body.missing` is absent, so the third row ends in [].
  it.each([
    ['context.$loginUser.warehouse.value', 'WH1'],
    ["body.currentZone && body.currentZone.split(',') || []", ['A', 'B']],
    ["body.missing && body.missing.split(',') || []", []],
    ["body.none || (body.missing || 'no zone')", 'no zone'],
    ["translate('Lot')", '<Lot>'],
    ['context.missing.name', undefined],
    ['body.none.name', undefined],
  ])('reads %s', (text, value) => {
    expect(compileExpression(text)(scope)).toEqual(value);
  });

  // JavaScript values inherit these names, so a plain property read would return a function or a
  // prototype.
  it.each(['body.constructor', 'translate.constructor', 'body.__proto__', 'body.currentZone.constructor'])(
    'cannot leave its scope through %s',
    text => {
      expect(compileExpression(text)(scope)).toBeUndefined();
    },
  );

  it.each(['', 'a.', 'a b', "'open", 'a = 1', 'f(a', '[a', 'a ||', '1 + 1'])('refuses "%s"', text => {
    expect(() => compileExpression(text)).toThrow('Unreadable expression');
  });

  it('names a function that nobody has written', () => {
    expect(() => compileExpression('body.print()')(scope)).toThrow('Unknown function: print');
  });
});

describe('a text template', () => {
  it('fills its gaps anew for each record, raw or safe for HTML, and nothing for what is absent', () => {
    const template = compileTextTemplate('<%- name %>|<%= name %>|<%- lot %>|<%= count %>\n');

    expect(template({ name: 'Tea & <b>', lot: null, count: 0 })).toBe('Tea & <b>|Tea &amp; &lt;b&gt;||0\n');
    // Zero above prints as 0, whereas null and absent members leave their gaps empty; nothing of
    // the first record remains.
    expect(template({ name: 'Rice' })).toBe('Rice|Rice||\n');
  });

  it.each(['<% if (a) { %>x<% } %>', 'Lot <%- lot'])('refuses %s, since no text runs as code', text => {
    expect(() => compileTextTemplate(text)).toThrow('Unreadable template');
  });
});
