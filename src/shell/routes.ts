import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { HomePage } from './login/home-page';
import { routeData } from './start/route-data-resolver';

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'Runtime/pub/page/HomePage' },
  { path: 'Runtime/pub/page/HomePage', component: HomePage, data: { animation: 'HomePage' } },
  {
    path: 'Runtime/pub/page/MainPage',
    // A fresh start begins with the login page, whatever address was typed.
    canMatch: [() => inject(Router).navigated],
    loadComponent: () => import('./main/main-page').then(({ MainPage }) => MainPage),
    loadChildren: () => import('./main/work-routes').then(({ workRoutes }) => workRoutes),
    data: { animation: 'MainPage' },
    resolve: { routeData },
  },
  { path: '**', redirectTo: 'Runtime/pub/page/HomePage' },
];
