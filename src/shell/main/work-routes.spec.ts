/*
 * Compares the routes with the page names found by searching the source text, so a page left out
 * of the exports is noticed although nothing imports it.
 */
import { uniq } from 'es-toolkit';
import { readFileSync, readdirSync } from 'node:fs';
import * as flowPages from '@pages/flow-pages';
import { pageRoutesOf, workRoutes } from './work-routes';

/** The pages that the sources in a folder name in these words. */
const pagesIn = (folder: string, words: RegExp) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => /(?<!\.spec)\.ts$/.test(file))
    .flatMap(file => [...readFileSync(`${folder}/${file}`, 'utf8').matchAll(words)])
    .map(([, project, name]) => `${project}/KVR/page/${name}`);

it('has one route for each page that is declared, or named to flows', () => {
  const wanted = [
    ...pagesIn('src/pages', /^@FlowPage\('(\w+)', '(\w+)'\)/gm),
    // The flows that link carts end in a message.
    ...pagesIn('src/projects/warehouse/contracts', /'(\w+)\.KVR\.page:(?!\w+LinkCart)(\w+)'/g),
  ];
  // The blank page and the catch-all have no children and drop out here.
  const paths = workRoutes
    .flatMap(({ path, children = [] }) => children.map(page => `${path}/${page.path}`))
    .filter(path => !path.startsWith('Runtime/'));
  // A page both declared and named counts once among the wanted, while the paths are left as they
  // are: a route entered twice fails.
  expect(paths.sort()).toEqual(uniq(wanted).sort());
});

it('has none for what else the file of a page exports', () => {
  const more = { LIMIT: 3, NONE: undefined, rule: () => true, Panel: class {} };
  expect(pageRoutesOf({ ...flowPages, ...more })).toEqual(pageRoutesOf(flowPages));
});
