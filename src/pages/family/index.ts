/** What a page is made of. */
export { FlowPage } from './flow-page';
export { GeneratedPage } from './generated-page';
export { listPage } from './list-page';
export { PAGE_FRAME, PageFrame } from './page-frame';
export { formPage, isHandHeld, pageletPage, type PageView } from './page-view';
export { quickFindPage } from './quick-find-page';
