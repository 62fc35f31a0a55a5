import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http';

export interface DemoRequest {
  method: string;
  /** As it was sent, without the query. */
  path: string;
  query: Record<string, string>;
  headers: IncomingHttpHeaders;
  body: unknown;
}

export interface Reply {
  status?: number;
  headers?: Record<string, string>;
  body?: string | Buffer;
  /** The connection closes without a byte. */
  hangsUp?: true;
}

/** No browser may show an old answer in the place of a new one. */
export const json = (value: unknown, status = 200): Reply => ({
  status,
  headers: { 'Content-Type': 'application/json; charset=utf-8', 'Cache-Control': 'no-store' },
  body: JSON.stringify(value ?? null),
});

export const redirect = (address: string): Reply => ({ status: 302, headers: { Location: address } });

export const notFound = (text = 'Not found'): Reply => ({
  status: 404,
  headers: { 'Content-Type': 'text/plain' },
  body: text,
});

export async function readRequest(message: IncomingMessage): Promise<DemoRequest> {
  const url = message.url!;
  // Behind the first one it is a sign like any other.
  const [path] = url.split('?', 1);
  return {
    method: message.method!,
    path,
    query: Object.fromEntries(new URLSearchParams(url.slice(path.length))),
    headers: message.headers,
    body: parse(Buffer.concat(await message.toArray()).toString()),
  };
}

/** Whatever is no JSON counts as no body: an error about it would quote it, and it may hold a password. */
function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export function send(response: ServerResponse, { status = 200, headers = {}, body, hangsUp }: Reply): void {
  if (hangsUp) return void response.socket?.destroy();
  response.statusCode = status;
  response.setHeaders(new Map(Object.entries(headers)));
  response.end(body);
}

/**
 * Breaks off in the middle of the reply. Before its first byte would be too early: a browser that finds a kept
 * connection closed sends the same request once more, of its own accord and unseen by the terminal.
 */
export function cutOff(response: ServerResponse): void {
  response.writeHead(200, { 'Content-Length': 2 });
  response.write('{', () => response.socket?.destroySoon());
}

/**
 * Lets a terminal that was opened from elsewhere (a phone shell's own files, another port) read the reply.
 * Requests carry credentials, which browsers accept only when the origin is named.
 */
export function withCrossOrigin(reply: Reply, { origin }: IncomingHttpHeaders): Reply {
  if (!origin) return reply;
  const allowed = {
    'Access-Control-Allow-Origin': origin,
    'Access-Control-Allow-Credentials': 'true',
    Vary: 'Origin',
  };
  return { ...reply, headers: { ...reply.headers, ...allowed } };
}

const requestHeaders =
  'X-vyxVersion, X-device, Content-Type, Accept, X-User, X-DB, X-Client, X-Token, x-params, X-T, X-V';

/** A browser's question whether it may send a request. An OPTIONS request without this header is a real one. */
export const isPreflight = ({ method, headers }: DemoRequest): boolean =>
  method === 'OPTIONS' && 'access-control-request-method' in headers;

export const preflightReply: Reply = {
  status: 204,
  headers: {
    'Access-Control-Allow-Methods': 'GET, POST, PUT, OPTIONS',
    'Access-Control-Allow-Headers': requestHeaders,
  },
};
