import { page as pageStep, type PageMaps, type Shape } from '@core/flow/steps';

/** The pages that flows show: what each is given, and what it reports. */
export interface PageContracts {
  /** The main page itself, or the login page under the parent "/". */
  '': { body: object; result: void };
  'Runtime.pub.page:AboutPage': { body: object; result: void };
}

/** Shows a page and goes on each time it reports a result; the page's contract types both maps. */
export const page = <P extends object, Page extends keyof PageContracts>(
  step: string,
  nodePath: Page,
  maps?: PageMaps<P, PageContracts[Page]['body'], PageContracts[Page]['result']>,
): Shape<P> => pageStep(step, nodePath, maps);
