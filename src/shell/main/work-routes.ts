import { inject } from '@angular/core';
import type { ActivatedRouteSnapshot, Route, Routes } from '@angular/router';
import { groupBy } from 'es-toolkit';
import { NoSuchPage, routePath } from '@core/pages/page-service';
import { isPage, pageInfo } from '@core/registry/markers';
import * as flowPages from '@pages/flow-pages';
import { BlankPage } from '../blank/blank-page';
import { routeData } from '../start/route-data-resolver';
import { Menu } from './menu';

/** Any other address is a link of the menu that was loaded: the blank page starts the flow that its item names. */
const menuRoute: Route = {
  path: '**',
  component: BlankPage,
  resolve: {
    flowNodePath: ({ url }: ActivatedRouteSnapshot) => {
      const link = url.map(({ path }) => path).join('/');
      const item = inject(Menu).itemAt(link);
      if (!item) throw new NoSuchPage(`No page at ${link}`);
      return item.nodePath;
    },
  },
};

/**
 * Every page of a flow has its route by its node path: under its project, since each route tried in vain costs time. What
 * else the files of the pages export has none.
 */
export function pageRoutesOf(exported: object): Routes {
  const placed = Object.values(exported)
    .filter(isPage)
    .map(component => {
      const { pkg, relative } = pageInfo(component)!;
      const pagePath = routePath('', `${pkg}.${relative}`);
      const [, folder, name] = /(.*)\/(.*)/.exec(pagePath)!;
      const route: Route = {
        path: name,
        component,
        resolve: { routeData },
        // Each visit brings its own record.
        runGuardsAndResolvers: 'paramsOrQueryParamsChange',
        data: { pagePath },
      };
      return { folder, route };
    });
  return Object.entries(groupBy(placed, ({ folder }) => folder)).map(([path, pages]) => ({
    path,
    children: pages.map(({ route }) => route),
  }));
}

/** What the main page shows in its outlet. */
export const workRoutes: Routes = [
  { path: '', pathMatch: 'full', component: BlankPage },
  ...pageRoutesOf(flowPages),
  menuRoute,
];
