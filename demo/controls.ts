import type { Fault } from './faults';
import { json, notFound, type DemoRequest, type Reply } from './http';

/** What can be done to the demo server from outside. */
export interface DemoControls {
  /** What the warehouse and the update server were asked, oldest first. */
  requests: SeenRequest[];
  /** Lets the next request to this path, or below it, go wrong. */
  fail(path: string, fault: Fault): void;
  /** Every operator has to sign in again. */
  expireLogins(): void;
  /** The update server has a newer build. */
  offerUpdate(): void;
  /** Puts the goods back to where they stood in the morning, and forgets faults and requests. */
  reseed(): void;
}

/** A request as the server saw it, without password and token. */
export type SeenRequest = Pick<DemoRequest, 'method' | 'path' | 'query' | 'headers' | 'body'>;

type Order = Fault & { path: string };

/**
 * The server's strings, for tests in other languages and for the curious:
 *
 *     curl localhost:4200/demo/requests
 *     curl localhost:4200/demo/fail -d '{"path": "/wms/vk/checkIn/confirm", "wait": 5000}'
 *     curl localhost:4200/demo/fail -d '{"path": "/wms/vk/checkIn/pref", "refuse": "Closed for stocktaking", "times": 2}'
 *     curl localhost:4200/demo/expire-logins -d ''
 *     curl localhost:4200/demo/offer-update -d ''
 *     curl localhost:4200/demo/reseed -d ''
 */
const controls: Record<string, (demo: DemoControls, body: Order) => unknown> = {
  'GET /demo/requests': demo => demo.requests,
  'POST /demo/fail': (demo, { path, ...fault }) => demo.fail(path, fault),
  'POST /demo/expire-logins': demo => demo.expireLogins(),
  'POST /demo/offer-update': demo => demo.offerUpdate(),
  'POST /demo/reseed': demo => demo.reseed(),
};

/** Any page that is open in the same browser can send a request here, also under a name that leads to this machine. */
const isFromHere = ({ host = '', origin }: DemoRequest['headers']): boolean =>
  /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(host) && (!origin || origin === `http://${host}`);

export function answerControl(demo: DemoControls, { method, path, headers, body }: DemoRequest): Reply {
  if (!isFromHere(headers)) return { status: 403 };
  const control = controls[`${method} ${path}`];
  return control ? json(control(demo, body as Order)) : notFound();
}
