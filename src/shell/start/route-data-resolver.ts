import { inject } from '@angular/core';
import { RedirectCommand, Router, type ResolveFn } from '@angular/router';
import { NEVER, of } from 'rxjs';
import { PageService } from '@core/pages/page-service';

/**
 * Hands a page the record its flow step has stored for it. Without one the page stays away: an address
 * typed by hand shows the login page on a fresh start, and nothing new inside the running terminal.
 */
export const routeData: ResolveFn<unknown> = route => {
  const pages = inject(PageService);
  const router = inject(Router);
  const dataKey: string | undefined = route.queryParams['dataKey'];
  const visit = dataKey && (pages.retriveRouteData(dataKey) ?? pages.retriveTabData(dataKey)?.());
  if (visit) return of(visit);
  return router.navigated ? NEVER : new RedirectCommand(router.parseUrl('/'));
};
