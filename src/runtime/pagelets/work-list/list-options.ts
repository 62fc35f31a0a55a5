import { ListMode } from '@core/records/events';

/** One column that a list knows. */
export interface ListFieldDef {
  /** The row's field, and the id of the column. */
  field: string;
  name?: string;
  type?: 'string' | 'number' | 'boolean' | 'array' | 'object' | 'datetime';
  visible?: boolean;
  /** Not fetched by searches that load whole documents. */
  lazy?: boolean;
  /** No two rows may agree in all unique fields. */
  unique?: boolean;
}

/** What the settings file, or the user of a list, says about it. */
export interface WorkListOptions {
  /** The columns in their order on the screen. */
  fields?: ListFieldDef[];
  multiSelect?: boolean;
  /** What a complete list hands on: the selected rows or all of them. */
  mode?: ListMode;
  /** The service that is told of rows that come and go, and what it is always given. */
  CRUD?: { nodePath: string; body?: object } | null;
  /** Selecting a row completes the list. */
  immediateSubmit?: boolean;
  /** The list works on a copy, so that the page's own list keeps its rows. */
  forceRefresh?: boolean;
  hasPaginator?: boolean | null;
  enableSubmitSelection?: boolean;
  pageSizeOptions?: number[];
}

export const listDefaults: Required<WorkListOptions> = {
  fields: [],
  multiSelect: false,
  mode: ListMode.SELECTION,
  CRUD: null,
  immediateSubmit: false,
  forceRefresh: false,
  hasPaginator: true,
  enableSubmitSelection: false,
  pageSizeOptions: [5, 10, 25, 100],
};
