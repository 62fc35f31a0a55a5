/*
 * Answers the quick find from records in memory. `hits` looks the query up by node path, checks
 * the conditions, and lets the query's `rows` call `meets` for each record; `pageOfHits` sorts and
 * cuts the result, while the count takes its length. Both calls begin with `hits`, so the count
 * agrees with the pages.
 */
import { orderBy, pick } from 'es-toolkit';
import type { Call, Operations } from './call';
import { queries } from './queries';
import { refuse } from './refusal';

interface QuickFindRequest {
  /** The query is known by this alone; its text is never looked at. */
  nodePath: string;
  /**
   * Keyed by point cut, such as "ReadonlyPointCut".
   */
  conditions?: Record<string, { op?: 'AND' | 'OR'; list?: Condition[] }>;
  sort?: Record<string, 1 | -1>;
  pagination?: { pageIndex?: number; pageSize?: number };
}

interface Condition {
  name: string;
  op: string;
  value: unknown;
}

type Row = Record<string, unknown>;

/**
 * "=" and "IN" compare without conversion, so the text "5" does not find the number 5. "LIKE"
 * ignores case and drops one "%" at either end: "%ice%" finds "Ice cream 1 l".
 */
const operators: Record<string, (field: unknown, value: unknown) => boolean> = {
  '=': (field, value) => field === value,
  IN: (field, value) => Array.isArray(value) && value.includes(field),
  LIKE: (field, value) =>
    String(field ?? '')
      .toLowerCase()
      .includes(String(value).replace(/^%|%$/g, '').toLowerCase()),
};

function hits({ warehouse, login: { operator }, body }: Call): Row[] {
  const { nodePath, conditions = {} }: QuickFindRequest = body;
  const query = queries[nodePath] ?? refuse(`Unknown query ${nodePath}`);
  // The conditions of every point cut are checked before a row is read, so `holds` can rely on its
  // operator.
  const stranger = Object.values(conditions)
    .flatMap(({ list = [] }) => list)
    .find(({ name, op }) => !query.conditions.includes(name) || !operators[op]);
  if (stranger) refuse(`This query has no condition ${stranger.name} ${stranger.op}`);

  const meets = (record: object, pointCut = 'ReadonlyPointCut') => {
    const { op: junction, list = [] } = conditions[pointCut] ?? {};
    const holds = ({ name, op, value }: Condition) => operators[op]((record as Row)[name], value);
    // Without conditions `every` is true and the record passes; an "OR" with an empty list passes
    // none.
    return junction === 'OR' ? list.some(holds) : list.every(holds);
  };
  // The limit cuts before the sorting; without one `slice` keeps all rows.
  return query
    .rows(warehouse, { operator, meets })
    .slice(0, query.limit)
    .map(row => pick(row as Row, query.columns));
}

function pageOfHits(call: Call): Row[] {
  const { sort = {}, pagination: { pageIndex = 0, pageSize } = {} }: QuickFindRequest = call.body;
  const directions = Object.values(sort).map(direction => (direction === 1 ? 'asc' : 'desc'));
  const rows = orderBy(hits(call), Object.keys(sort), directions);
  // Pages count from 0: index 1 with size 10 gives the rows 10 to 19. Without a size all rows come
  // back.
  return pageSize ? rows.slice(pageIndex * pageSize, (pageIndex + 1) * pageSize) : rows;
}

/**
 * Query and count are both signed for this shorter path, not for their own.
 */
const signedPath = '/api/quickFind';

export const quickFindOperations: Operations = {
  'POST /api/quickFind/query': { signedPath, run: pageOfHits },
  'POST /api/quickFind/count': { signedPath, run: call => hits(call).length },
};
