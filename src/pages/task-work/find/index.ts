/*
 * Lists every export of open-work-pages, so a page added there is included by itself.
 */
import * as pages from './open-work-pages';

export const openWorkPages = Object.values(pages);
