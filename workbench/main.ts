import { bootstrapApplication } from '@angular/platform-browser';
import { ROUTES } from '@angular/router';
import { AppRoot } from '@shell/app-root';
import { appProviders } from '@shell/providers';
import './flows';
import { Workbench } from './workbench';

/** The terminal as it ships, with the workbench in the place of its login page. */
const firstPage = {
  provide: ROUTES,
  multi: true,
  useValue: [{ path: '', pathMatch: 'full', component: Workbench }],
};

void bootstrapApplication(AppRoot, { providers: [firstPage, ...appProviders.providers] });
