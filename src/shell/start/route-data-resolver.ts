import { inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { NEVER, of } from 'rxjs';
import { PageService } from '@core/pages/page-service';

/** Hands a page the record its flow step has stored for it. Without one the page stays away. */
export const routeData: ResolveFn<unknown> = ({ queryParams: { dataKey } }) => {
  const pages = inject(PageService);
  const visit = dataKey && (pages.retriveRouteData(dataKey) ?? pages.retriveTabData(dataKey)?.());
  return visit ? of(visit) : NEVER;
};
