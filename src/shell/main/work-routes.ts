import { inject } from '@angular/core';
import type { ActivatedRouteSnapshot, Route, Routes } from '@angular/router';
import { NoSuchPage, routePath } from '@core/pages/page-service';
import { pageInfo } from '@core/registry/markers';
import { flowPages } from '@pages/flow-pages';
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

/** Every page of a flow has its route by its node path. */
const pageRoutes: Routes = flowPages.map(component => {
  const { pkg, relative } = pageInfo(component)!;
  const path = routePath('', `${pkg}.${relative}`);
  return { path, component, resolve: { routeData }, data: { pagePath: path } };
});

/** What the main page shows in its outlet. */
export const workRoutes: Routes = [
  { path: '', pathMatch: 'full', component: BlankPage },
  ...pageRoutes,
  menuRoute,
];
