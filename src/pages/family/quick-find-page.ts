import { QuickFindScreen } from '@templates/quick-finds/quick-find-screen';
import type { QuickFindName } from '@templates/quick-finds/quick-finds';
import type { PageView } from './page-view';

/** A page that searches the server and reports the row that was chosen among the hits. */
export const quickFindPage = (title: string, name: QuickFindName): PageView => ({
  title,
  accessor: name,
  content: {
    component: QuickFindScreen,
    hasSettings: true,
    pagelet: screen => (screen as QuickFindScreen).quickFind(),
    inputs: {
      name: () => name,
      readonly: page => page.readonly,
      pageletPublisher: page => page.pageletPublisher,
      pageletConfigurePublisher: page => page.pageletConfigurePublisher,
    },
  },
});
