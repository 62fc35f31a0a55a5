/*
 * Loads a menu twice from a stubbed file source and looks up links after each load, to show that a
 * new file replaces the old entries completely.
 */
import { TestBed } from '@angular/core/testing';
import { AppFiles } from '@core/files/app-files';
import { of } from 'rxjs';
import { Menu } from './menu';

const item = (name: string, nodePath: string) => ({ name, type: 'item', nodePath });
const group = (name: string, ...subItems: object[]) => ({ name, type: 'group', subItems });

it('knows the items of the file that was loaded last, however deep they lie', async () => {
  let file = [group('Tasks', item('Pick', 'by task'), group('Carts', item('Pick', 'by cart')))];
  // The stub reads the variable at each call, so assigning a new array below changes what the
  // second load gets.
  TestBed.overrideProvider(AppFiles, { useValue: { loadMenuOptions: () => of(file) } });
  const menu = TestBed.inject(Menu);
  const flows = () =>
    ['Tasks/Pick', 'Tasks/Carts/Pick', 'Tasks/Carts'].map(link => menu.itemAt(link)?.nodePath);

  await menu.load();
  expect(flows()).toEqual(['by task', 'by cart', undefined]);
  file = [group('Tasks', item('Pick', 'by wave'))];
  await menu.load();
  expect(flows()).toEqual(['by wave', undefined, undefined]);
});
