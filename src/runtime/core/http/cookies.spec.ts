/*
 * Runs `Cookies` against a plain object as the document to check exact cookie texts, and against
 * the test page's real document to check clearing.
 */
import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Cookies } from './cookies';

function cookiesOver(page: { cookie: string }): Cookies {
  TestBed.configureTestingModule({ providers: [{ provide: DOCUMENT, useValue: page }] });
  return TestBed.inject(Cookies);
}

// The first name that matches in any letter case wins, and the value starts after the first "=",
// so "Token=a=b==" keeps its later signs.
it.each([
  ['token', 'a=b=='],
  ['TOKEN', 'a=b=='],
  ['empty', ''],
  ['antor-token', ''],
  ['absent', ''],
])('finds the cookie "%s" as "%s"', (name, value) => {
  const cookies = cookiesOver({ cookie: 'vantor-token=no; Token=a=b==; bare; empty=; token=later' });
  expect(cookies.getCookie(name)).toBe(value);
});

// In the last row "a=" takes 2 of the 4096 characters, which leaves 4094 for the value and cuts
// the path off.
it.each([
  [['a', null], 'a=;path=/;expires=Thu, 01 Jan 1970 00:00:00 GMT'],
  [['a b', 'ü;', { path: '/x', domain: 'wms', secure: true }], 'a%20b=%C3%BC%3B;path=/x;domain=wms;secure'],
  [['a', '1', { expires: '2030-01-02T00:00:00Z' }], 'a=1;path=/;expires=Wed, 02 Jan 2030 00:00:00 GMT'],
  [['a', 'x'.repeat(5000)], `a=${'x'.repeat(4094)}`],
] as [Parameters<Cookies['setCookie']>, string][])('writes %o', (given, text) => {
  const page = { cookie: '' };
  cookiesOver(page).setCookie(...given);
  expect(page.cookie).toBe(text);
});

it('leaves no cookie behind when all are cleared', () => {
  const { Cookie } = TestBed.inject(Cookies);
  Cookie.set('SESSION', 's-1');
  Cookie.set('odd name', '1');
  // Set with a domain, this one goes only by the second round of clearing.
  document.cookie = `token=t-1;path=/;domain=${location.hostname}`;
  expect(document.cookie).toContain('SESSION=s-1');
  Cookie.clear();
  expect(document.cookie).toBe('');
});
