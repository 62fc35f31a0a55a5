/** What an expression gives in a record of names; read once, it answers as often as wanted. */
export type Expression = (scope: object) => unknown;

/** All that an expression may ask of a text. */
const textHelpers = {
  split(this: string, separator: string) {
    return this.split(separator);
  },
  withoutTrailingSlash(this: string) {
    return this.replace(/\/$/, '');
  },
};

const TOKEN = /'[^']*'|"[^"]*"|[\p{L}_$][\p{L}\p{N}_$]*|&&|\|\||\S/gu;

const has = (owner: unknown, key: string): owner is Record<string, unknown> =>
  owner != null && Object.hasOwn(owner, key);

function call(owner: unknown, key: string, args: unknown[]): unknown {
  if (owner == null) return undefined;
  const helpers: unknown = typeof owner === 'string' ? textHelpers : owner;
  const work = has(helpers, key) && helpers[key];
  if (typeof work !== 'function') throw new Error(`Unknown function: ${key}`);
  return work.apply(owner, args);
}

/**
 * Reads the small expressions that settings and templates hold: dotted paths, `&&`, `||`, texts in quotes,
 * lists and calls, such as `body.zones && body.zones.split(',') || []`. They are data and never run as code:
 * a path reaches only what the scope itself holds. What is absent has no value; `absent` may object to a
 * first name that the scope lacks.
 */
export function readExpression(text: string, absent?: (name: string) => unknown): Expression {
  const tokens = text.match(TOKEN) ?? [];

  const unreadable = () => new Error(`Unreadable expression: ${text.trim()}`);
  const next = (token: string) => tokens[0] === token && !!tokens.shift();
  const must = (token: string) => {
    if (!next(token)) throw unreadable();
  };

  const either = (): Expression => {
    const left = both();
    if (!next('||')) return left;
    const right = either();
    return scope => left(scope) || right(scope);
  };
  const both = (): Expression => {
    const left = path();
    if (!next('&&')) return left;
    const right = both();
    return scope => left(scope) && right(scope);
  };
  const path = (): Expression => {
    let found = start();
    while (next('.')) found = memberOf(found);
    return found;
  };
  const start = (): Expression => {
    if (next('(')) {
      const inner = either();
      must(')');
      return inner;
    }
    if (next('[')) return listUntil(']');
    if (/^['"]./.test(tokens[0] ?? '')) {
      const literal = tokens.shift()!.slice(1, -1);
      return () => literal;
    }
    return memberOf(scope => scope, absent);
  };
  const memberOf = (owner: Expression, otherwise?: (name: string) => unknown): Expression => {
    const key = tokens.shift() ?? '';
    if (!/^[\p{L}_$]/u.test(key)) throw unreadable();
    if (next('(')) {
      const args = listUntil(')');
      return scope => call(owner(scope), key, args(scope));
    }
    return scope => {
      const record = owner(scope);
      return has(record, key) ? record[key] : otherwise?.(key);
    };
  };
  const listUntil = (end: string): ((scope: object) => unknown[]) => {
    const elements: Expression[] = [];
    while (!next(end)) {
      if (elements.length) must(',');
      elements.push(either());
    }
    return scope => elements.map(element => element(scope));
  };

  const expression = either();
  if (tokens.length) throw unreadable();
  return expression;
}
