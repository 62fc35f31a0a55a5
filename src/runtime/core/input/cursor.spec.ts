/*
 * Presses keys on the body, where no field has the cursor, and checks which entry of a page drawn
 * before or after gets it.
 */
import { TestBed } from '@angular/core/testing';
import { draw } from '@testing/page-screen';
import { Cursor } from './cursor';

const press = (key: string) =>
  document.body.dispatchEvent(
    Object.defineProperty(new KeyboardEvent('keydown', { key, bubbles: true }), 'timeStamp', {
      value: performance.now(),
    }),
  );
const entry = () => document.querySelector<HTMLElement>('[name=quantity]');

function drawPage(): void {
  // The disabled input comes first, so simply taking the first entry would fail.
  document.body.innerHTML = `
    <div work-page><input form-entry disabled /><input form-entry name="quantity" /><input form-entry /></div>`;
  draw();
}

afterEach(() => document.body.replaceChildren());

it('comes to the entry of a page on whose arrival an Enter has fallen', () => {
  TestBed.inject(Cursor).moveTo(entry);
  // The wish finds no element yet, and an Enter on the body does not drop it.
  press('Enter');
  drawPage();
  expect(document.activeElement).toBe(entry());
});

it('leads a scan that would land nowhere to the first open entry of the page', () => {
  TestBed.inject(Cursor);
  drawPage();
  press('7');
  expect(document.activeElement).toBe(entry());
});
