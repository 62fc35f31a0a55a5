import type { Routes } from '@angular/router';
import { routePath } from '@core/pages/page-service';
import { pageInfo } from '@core/registry/markers';
import { flowPages } from '@pages/flow-pages';
import menu from '../../assets/conf/menu.json';
import { BlankPage, type FlowRouteData } from '../blank/blank-page';
import { routeData } from '../start/route-data-resolver';

/** Every item of the menu file has its route: the blank page starts the flow that the item names. */
const menuRoutes: Routes = menu.flatMap(group =>
  group.subItems.map(item => ({
    path: `${group.name}/${item.name}`,
    component: BlankPage,
    data: {
      flowNodePath: item.nodePath,
      ...(!('componentName' in item) && { preventFullScreen: false, hideNavigationBar: false }),
    } satisfies FlowRouteData,
  })),
);

/** Every page of a flow has its route by its node path. */
const pageRoutes: Routes = flowPages.map(component => {
  const { pkg, relative } = pageInfo(component)!;
  const path = routePath('', `${pkg}.${relative}`);
  return { path, component, resolve: { routeData }, data: { pagePath: path } };
});

/** What the main page shows in its outlet. */
export const workRoutes: Routes = [
  { path: '', pathMatch: 'full', component: BlankPage },
  ...menuRoutes,
  ...pageRoutes,
];
