/** What an expression gives in a record of names. */
export type Expression = (scope: object) => any;

/** All that an expression may do to a text. */
const textHelpers: Record<string, (text: string, argument: any) => unknown> = {
  split: (text, separator) => text.split(separator),
  withoutTrailingSlash: text => text.replace(/\/$/, ''),
};

const TOKEN = /'[^']*'|"[^"]*"|[\p{L}_$][\p{L}\p{N}_$]*|&&|\|\||\S/gu;

const member = (owner: any, name: string): any =>
  owner != null && Object.hasOwn(owner, name) ? owner[name] : undefined;

/**
 * Reads the small expressions that settings and templates hold, such as
 * `body.zones && body.zones.split(',') || []`. They are data, never code: a path reaches only what the
 * records themselves hold, and a text knows only the helpers above. What is absent has no value; `absent`
 * may object to a first name that the scope lacks.
 */
export function readExpression(text: string, absent?: (name: string) => unknown): Expression {
  const tokens = text.match(TOKEN) ?? [];

  const unreadable = () => new Error(`Unreadable expression: ${text.trim()}`);
  const next = (token: string) => tokens[0] === token && !!tokens.shift();
  const name = () => {
    const token = tokens.shift() ?? '';
    if (!/^[\p{L}_$]/u.test(token)) throw unreadable();
    return token;
  };
  const listUntil = (end: string): Expression => {
    const elements: Expression[] = [];
    while (!next(end)) {
      if (elements.length && !next(',')) throw unreadable();
      elements.push(either());
    }
    return scope => elements.map(element => element(scope));
  };

  const start = (): Expression => {
    if (next('[')) return listUntil(']');
    if (/^['"]./.test(tokens[0] ?? '')) {
      const literal = tokens.shift()!.slice(1, -1);
      return () => literal;
    }
    const first = name();
    return scope => (Object.hasOwn(scope, first) ? member(scope, first) : absent?.(first));
  };
  const path = (): Expression => {
    let value = start();
    while (next('.')) {
      const owner = value;
      const key = name();
      if (next('(')) {
        const helper = member(textHelpers, key);
        const args = listUntil(')');
        if (!helper) throw unreadable();
        value = scope => {
          const target = owner(scope);
          return target == null ? undefined : helper(String(target), args(scope)[0]);
        };
      } else value = scope => member(owner(scope), key);
    }
    return value;
  };
  const both = (): Expression => {
    const left = path();
    if (!next('&&')) return left;
    const right = both();
    return scope => left(scope) && right(scope);
  };
  const either = (): Expression => {
    const left = both();
    if (!next('||')) return left;
    const right = either();
    return scope => left(scope) || right(scope);
  };

  const expression = either();
  if (tokens.length) throw unreadable();
  return expression;
}
