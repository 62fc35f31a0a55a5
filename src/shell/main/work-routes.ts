import type { Routes } from '@angular/router';
import menu from '../../assets/conf/menu.json';
import { BlankPage, type FlowRouteData } from '../blank/blank-page';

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

/** What the main page shows in its outlet. */
export const workRoutes: Routes = [{ path: '', pathMatch: 'full', component: BlankPage }, ...menuRoutes];
