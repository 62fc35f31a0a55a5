import type { Junction } from '@core/conditions/condition-tree';
import type { ConditionFieldKey } from '@core/holders/condition-holder';

/** A named group of conditions; the server puts it where the text of the query has its placeholder. */
export interface PointCut {
  name: string;
  /** Translation key of its caption. */
  desc?: string;
  /** The name of the template with its inputs: the query's node path, ":" and its own name. */
  templatePath: string;
  op?: Junction;
  fields?: ConditionFieldKey[];
  /** Expressions over `context`, `body` and `_` that give fields their values. */
  values?: Record<ConditionFieldKey, string>;
  /** True: every search sends it as its `values` say. False: the operator may fill it in. */
  readonly?: boolean;
  /** A read-only group that joins the operator's condition instead of going under its own name. */
  allowMerge?: boolean;
}

/** What of a query goes to the server. Nothing that is typed ever enters its texts. */
export type QueryBody = {
  nodePath?: string;
  sql?: string;
  countSql?: string;
  aggregation?: object;
  sort?: object;
  projection?: object;
};

export interface QuickFindQuery extends QueryBody {
  name: string;
  /** Translation key of its caption. */
  desc?: string;
  pointCut?: PointCut[];
  /** The mark of the query picker. */
  selected?: boolean;
}

/** What the settings file, or the user of a quick find, says about it. */
export interface QuickFindOptions {
  /** The first is picked. */
  queryList?: QuickFindQuery[];
  /** Conditions go out by point cut ("relational", the usual case) or as one selector. */
  databaseType?: 'relational' | 'mongo';
  /** The conditions slide in from the side, or stand above the list. */
  queryStyle?: 'popover' | 'row';
  /** Row style: offers the query picker. */
  displayAllConditions?: boolean;
  /** Row style: offers the choice of the point cut. */
  allowPickCondition?: boolean;
  hideConditionBlock?: boolean;
  /** Searches whenever a body arrives. */
  startInstantly?: boolean;
}
