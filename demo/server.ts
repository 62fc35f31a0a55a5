import { once } from 'node:events';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { answerControl, type DemoControls, type SeenRequest } from './controls';
import { Faults } from './faults';
import { fullMenu } from './full-menu';
import {
  cutOff,
  isPreflight,
  json,
  preflightReply,
  readRequest,
  send,
  withCrossOrigin,
  type DemoRequest,
  type Reply,
} from './http';
import { servePhone } from './phone-shell/serve-phone';
import { serveTerminal } from './static-files';
import { answerUpdateRequest } from './update-server';
import type { Warehouse } from './warehouse/warehouse';
import { WarehouseServer } from './warehouse/warehouse-server';

export interface DemoServerOptions {
  /** A free one unless given, or when something else has it. */
  port?: number;
  /** Where the built terminal lies. */
  terminal?: string;
}

export interface DemoServer extends DemoControls {
  /** The address root: the terminal in a plain browser. With `?shell=phone` or `?shell=desktop` it finds itself in that shell. */
  url: string;
  port: number;
  /** The same under a menu that offers the work by tasks too. */
  fullMenuUrl: string;
  /** The goods of a warehouse, to look at or to change. */
  warehouse(code: string): Warehouse;
  close(): Promise<void>;
}

/** The whole world around the terminal on one address: warehouse server, update server and the terminal's own files. */
export async function startDemoServer({
  port = 0,
  terminal = fileURLToPath(new URL('../dist/terminal', import.meta.url)),
}: DemoServerOptions = {}): Promise<DemoServer> {
  const warehouses = new WarehouseServer();
  const faults = new Faults();
  const requests: SeenRequest[] = [];
  let hasNewerBuild = false;

  async function answer(request: DemoRequest): Promise<Reply | null> {
    const { method, path, headers } = request;
    if (path.startsWith('/demo/')) return answerControl(demo, request);
    if (path.startsWith('/phone/')) return servePhone(path);
    if (/^(GET|HEAD)$/.test(method) && /^\/(android_asset\/.*)?$/.test(path)) {
      return faults.answer(path, () => serveTerminal(terminal, request));
    }
    if (isPreflight(request)) return withCrossOrigin(preflightReply, headers);
    requests.push(withoutSecrets(request));
    const reply = await faults.answer(
      path,
      async () => answerUpdateRequest(request, hasNewerBuild) ?? warehouses.answer(request),
    );
    return reply && withCrossOrigin(reply, headers);
  }

  const server = await listen(port, answer);
  // A second deployment of the same build in the same warehouse: only its menu file differs.
  const fullServer = await listen(port && port + 1, async request =>
    request.path.endsWith('/assets/conf/menu.json') ? json(await fullMenu()) : answer(request),
  );

  const demo: DemoServer = {
    port: portOf(server),
    get url() {
      return `http://localhost:${this.port}`;
    },
    fullMenuUrl: `http://localhost:${portOf(fullServer)}`,
    requests,
    warehouse: code => warehouses.warehouse(code),
    fail: (path, fault) => faults.plan(path, fault),
    expireLogins: () => warehouses.logins.expireAll(),
    offerUpdate: () => void (hasNewerBuild = true),
    reseed() {
      warehouses.reseed();
      faults.clear();
      requests.length = 0;
    },
    close: async () => void (await Promise.all([server, fullServer].map(close))),
  };
  return demo;
}

async function listen(
  port: number,
  answer: (request: DemoRequest) => Promise<Reply | null>,
): Promise<Server> {
  // A connection outlives the time that an operator takes between two requests.
  const server = createServer({ keepAliveTimeout: 60_000 }, async (message, response) => {
    try {
      const reply = await answer(await readRequest(message));
      if (reply) send(response, reply);
      else cutOff(response);
    } catch (error) {
      console.error(error);
      send(response, { status: 500 });
    }
  });
  try {
    await once(server.listen(port, 'localhost'), 'listening');
    return server;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') return listen(0, answer);
    throw error;
  }
}

const portOf = (server: Server) => (server.address() as AddressInfo).port;

const close = (server: Server) =>
  new Promise(closed => {
    server.close(closed);
    server.closeAllConnections();
  });

function withoutSecrets({ method, path, query, headers, body }: DemoRequest): SeenRequest {
  const { 'x-token': _token, cookie: _cookie, authorization: _authorization, ...shown } = headers;
  const { password, ...rest } = (body ?? {}) as { password?: string };
  return { method, path, query, headers: shown, body: password ? rest : body };
}
