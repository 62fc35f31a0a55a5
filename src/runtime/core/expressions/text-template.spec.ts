/*
 * Checks that one compiled template serves several records, and that statements and unclosed gaps
 * are refused at compile time.
 */
import { compileTextTemplate } from './text-template';

describe('a text template', () => {
  it('fills its gaps anew for each record, raw or safe for HTML, and nothing for what is absent', () => {
    const template = compileTextTemplate('<%- name %>|<%= name %>|<%- lot %>|<%= count %>\n');

    // The count of 0 is printed, since just null and undefined become empty text.
    expect(template({ name: 'Tea & <b>', lot: null, count: 0 })).toBe('Tea & <b>|Tea &amp; &lt;b&gt;||0\n');
    expect(template({ name: 'Rice' })).toBe('Rice|Rice||\n');
  });

  it.each(['<% if (a) { %>x<% } %>', 'Lot <%- lot'])('refuses %s, since no text runs as code', text => {
    expect(() => compileTextTemplate(text)).toThrow('Unreadable template');
  });
});
