import type { Type } from '@angular/core';
import type { PageletBase } from '@core/pages/pagelet-base';
import type { GeneratedPage } from './generated-page';

/** All that differs between the pages of the terminal: a page class holds one of these and nothing else. */
export interface PageView {
  /** Translation key of the title in the page header; may be empty. */
  title: string;
  /** The page's member under which its pagelet can be reached: the form's name or the component's class name. */
  accessor: string;
  /** The pagelet that does the page's work. */
  content: PageContent;
}

export interface PageContent {
  component: Type<PageletBase>;
  /** What the pagelet is given beside the body, by input. */
  inputs?: Readonly<Record<string, (page: GeneratedPage) => unknown>>;
}
