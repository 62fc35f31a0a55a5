import { json, notFound, type DemoRequest, type Reply } from './http';
import type { DemoServer } from './server';

/**
 * The server's strings, for tests in other languages and for the curious:
 *
 *     curl localhost:4200/demo/requests
 *     curl localhost:4200/demo/fail -d '{"path": "/wms/vk/checkIn/confirm", "wait": 5000}'
 *     curl localhost:4200/demo/fail -d '{"path": "/wms/vk/checkIn/pref", "refuse": "Closed for stocktaking", "times": 2}'
 *     curl localhost:4200/demo/expire-logins -d ''
 *     curl localhost:4200/demo/reseed -d ''
 */
const controls: Record<string, (demo: DemoServer, body: any) => unknown> = {
  'GET /demo/requests': demo => demo.requests,
  'POST /demo/fail': (demo, { path, ...fault }) => demo.fail(path, fault),
  'POST /demo/expire-logins': demo => demo.expireLogins(),
  'POST /demo/reseed': demo => demo.reseed(),
};

export function answerControl(demo: DemoServer, { method, path, body }: DemoRequest): Reply {
  const control = controls[`${method} ${path}`];
  return control ? json(control(demo, body)) : notFound();
}
