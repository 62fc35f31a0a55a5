/*
 * Leads to the login page from the empty address and from any unknown one, and loads the main page
 * with its child routes only when they are asked for.
 */
import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { HomePage } from './login/home-page';
import { RestOfTerminal } from './start/rest-of-terminal';
import { routeData } from './start/route-data-resolver';

/**
 * The first match wins: an address refused by canMatch falls through to the last entry.
 */
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'Runtime/pub/page/HomePage' },
  { path: 'Runtime/pub/page/HomePage', component: HomePage, data: { animation: 'HomePage' } },
  {
    path: 'Runtime/pub/page/MainPage',
    // A fresh start begins with the login page, whatever address was typed.
    canMatch: [() => inject(Router).navigated],
    loadComponent: async () => (await inject(RestOfTerminal).load()).MainPage,
    loadChildren: async () => (await inject(RestOfTerminal).load()).workRoutes,
    data: { animation: 'MainPage' },
    resolve: { routeData },
  },
  { path: '**', redirectTo: 'Runtime/pub/page/HomePage' },
];
