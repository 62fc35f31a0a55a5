import { isNil } from 'es-toolkit/predicate';

/** A value looked up in a record of names, read once and answered as often as wanted. */
export type Expression = (scope: object) => unknown;

/**
 * Reads expressions that stand in settings and templates: dotted paths, `&&`, `||`, texts in quotes, lists
 * and calls, such as `body.zones && body.zones.split(',') || []`. They are data and never run as code:
 * a path reaches only what the scope itself holds, and what is absent has no value.
 */
export function compileExpression(text: string): Expression {
  const tokens = text.match(/'[^']*'|"[^"]*"|[\p{L}_$][\p{L}\p{N}_$]*|&&|\|\||\S/gu) ?? [];
  const unreadable = () => new Error(`Unreadable expression: ${text.trim()}`);

  const taken = (token: string) => tokens[0] === token && !!tokens.shift();
  const must = (token: string) => {
    if (!taken(token)) throw unreadable();
  };
  const name = () => {
    const token = tokens.shift();
    if (!token || !/^[\p{L}_$]/u.test(token)) throw unreadable();
    return token;
  };

  const either = (): Expression => {
    const left = both();
    if (!taken('||')) return left;
    const right = either();
    return scope => left(scope) || right(scope);
  };
  const both = (): Expression => {
    const left = value();
    if (!taken('&&')) return left;
    const right = both();
    return scope => left(scope) && right(scope);
  };
  const value = (): Expression => {
    let found = start();
    while (taken('.')) found = member(found);
    return found;
  };
  const start = (): Expression => {
    if (taken('(')) {
      const inner = either();
      must(')');
      return inner;
    }
    if (taken('[')) return listUntil(']');
    if (/^['"]./.test(tokens[0] ?? '')) {
      const literal = tokens.shift()!.slice(1, -1);
      return () => literal;
    }
    return member(scope => scope);
  };
  const member = (owner: Expression): Expression => {
    const key = name();
    if (!taken('(')) return scope => read(owner(scope), key);
    const args = listUntil(')');
    return scope => call(owner(scope), key, args(scope));
  };
  const listUntil = (end: string) => {
    const members: Expression[] = [];
    while (!taken(end)) {
      if (members.length) must(',');
      members.push(either());
    }
    return (scope: object) => members.map(each => each(scope));
  };

  const expression = either();
  if (tokens.length) throw unreadable();
  return expression;
}

function read(owner: unknown, key: string): unknown {
  return isNil(owner) || !Object.hasOwn(owner, key) ? undefined : (owner as Record<string, unknown>)[key];
}

function call(owner: unknown, key: string, args: unknown[]): unknown {
  if (isNil(owner)) return undefined;
  if (typeof owner === 'string' && key === 'split') return owner.split(String(args[0]));
  const work = read(owner, key);
  if (typeof work !== 'function') throw new Error(`Unknown function: ${key}`);
  return work.apply(owner, args);
}
