import { LRUCache } from 'lru-cache';
import { json, notFound, type DemoRequest, type Reply } from '../http';
import { Call } from './call';
import { Logins } from './logins';
import { operations } from './operations';
import { customers } from './people';
import { Refusal } from './refusal';
import { openWarehouses } from './seeds';
import type { Warehouse } from './warehouse';

/** The warehouses of every customer. */
const openRecords = () => new Map(customers.map(({ id }) => [id, openWarehouses()]));

export class WarehouseServer {
  readonly logins = new Logins();
  private records = openRecords();
  private readonly replies = new LRUCache<string, Reply>({ max: 1000 });

  /** Puts all goods back to where they stood in the morning. */
  reseed(): void {
    this.records = openRecords();
  }

  warehouse(code: string, customer = customers[0].id): Warehouse {
    return this.records.get(customer)!.get(code)!;
  }

  /**
   * A browser that finds a kept connection closed sends its request once more, unseen by the terminal. No two
   * requests of a login bear the same time, so one that does gets the first reply, and nothing is booked again.
   */
  answer(request: DemoRequest): Reply {
    const { 'x-token': token, 'x-t': time, 'x-v': signature } = request.headers;
    if (!token || request.method === 'GET') return this.run(request);
    const key = [token, time, signature].join(' ');
    const reply = this.replies.get(key) ?? this.run(request);
    this.replies.set(key, reply);
    return reply;
  }

  private run(request: DemoRequest): Reply {
    const { method, path } = request;
    const lastSlash = path.lastIndexOf('/') + 1;
    const operation = operations[`${method} ${path}`] ?? operations[`${method} ${path.slice(0, lastSlash)}*`];
    if (!operation) return notFound();
    const tail = decodeURIComponent(path.slice(lastSlash));
    try {
      const data = operation.run(new Call(this.logins, this.records, request, operation.signedPath, tail));
      return json(operation.reply === 'raw' ? data : { code: 0, msg: '', data });
    } catch (error) {
      if (error instanceof Refusal) return json({ code: 1, msg: error.message });
      throw error;
    }
  }
}
