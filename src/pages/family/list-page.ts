import { WorkListComponent } from '@pagelets/work-list/work-list';
import { ListTable } from '@templates/lists/list-table';
import type { PageView } from './page-view';

/**
 * A page that shows the rows of `listData` and reports those that were chosen. It opens where the flow's
 * `listPagination` says that it was left. Its list has a table in `listTables`, under the node path
 * `<project>.KVR.list:<name>`.
 */
export const listPage = (title: string, project: string, name: string): PageView => ({
  title,
  accessor: name,
  content: {
    component: WorkListComponent,
    hasSettings: true,
    inputs: {
      nodePath: () => `${project}.KVR.list:${name}`,
      autoFocus: () => true,
      drawnBy: () => ListTable,
      data: page => page['listData' as keyof typeof page],
      pagination: page => page['listPagination' as keyof typeof page],
      readonly: page => page.readonly,
      pageletPublisher: page => page.pageletPublisher,
      pageletConfigurePublisher: page => page.pageletConfigurePublisher,
    },
  },
});
