import type { Type } from '@angular/core';
import { uniq } from 'es-toolkit/array';
import type { PageletBase } from '@core/pages/pagelet-base';
import { isEntry } from '@pagelets/entry/entry';
import type { FormView } from '@pagelets/work-form/form-view';
import type { PageContracts } from '@projects/warehouse/contracts/page-contracts';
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

/** A pagelet of its own. */
export interface HostedComponent {
  component: Type<PageletBase>;
  /** It waits for the settings file, which may have an entry for it. */
  hasSettings?: true;
  /** The page's pagelet, where the component only frames it. */
  pagelet?: (component: PageletBase) => PageletBase;
  /** What it is given beside the body, by input. */
  inputs?: Readonly<Record<string, (page: GeneratedPage) => unknown>>;
}

/** A form with what its page tells it. */
export interface HostedFormView extends FormView {
  nodePath: string;
  fields: readonly string[];
}

/** A page without a pagelet draws its content itself, between the tags of the frame. */
export type PageContent = HostedComponent | { form: HostedFormView } | { projected: true };

/** Held upright, with room for two fields in a row. */
export const isHandHeld = (): boolean => innerWidth < 600;

/** A page that asks for the values of one form: `formPage<its node path>(its title, its form)`. */
export const formPage = <Page extends keyof PageContracts>(
  title: string,
  form: FormView<PageContracts[Page]['body'], PageContracts[Page]['result']>,
): PageView => ({
  title,
  accessor: form.name,
  content: {
    form: {
      fields: uniq(form.entries.filter(isEntry).map(({ field }) => field)),
      ...form,
      nodePath: `VelkorNextHandset.KVR.form:${form.name}`,
    },
  },
});

/** A page with a pagelet of its own, given under its name: a build does not keep the names of classes. */
export function pageletPage(title: string, named: Record<string, Type<PageletBase>>): PageView {
  const [[accessor, component]] = Object.entries(named);
  return { title, accessor, content: { component } };
}
