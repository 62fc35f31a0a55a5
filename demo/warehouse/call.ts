import type { DemoRequest } from '../http';
import type { Login, Logins } from './logins';
import { refuse } from './refusal';
import type { Warehouse } from './warehouse';

/** One request as its operation sees it. Whoever asks for the login or for warehouses makes the request prove them. */
export class Call<Body = never> {
  constructor(
    readonly logins: Logins,
    private readonly records: Map<string, Map<string, Warehouse>>,
    private readonly request: DemoRequest,
    private readonly signedPath: string | undefined,
    /** The last segment of a path that ends in "*". */
    readonly tail: string,
  ) {}

  /** The JSON body; of a GET its query. It has the type that its reader names, and the rules check what it holds. */
  get body(): Body {
    return (this.request.method === 'GET' ? this.request.query : this.request.body) as Body;
  }

  get login(): Login {
    return this.logins.of(this.request, this.signedPath);
  }

  /** All warehouses in which the operator works. */
  get warehouses(): Warehouse[] {
    const { operator, customer } = this.login;
    return operator.warehouses.map(code => this.records.get(customer)!.get(code)!);
  }

  /** The one that the operator has chosen. */
  get warehouse(): Warehouse {
    const { warehouse: chosen } = JSON.parse(String(this.request.headers['x-params'] ?? '{}'));
    const named = (this.body as { warehouseCode?: string } | undefined)?.warehouseCode ?? chosen;
    const warehouse = this.warehouses.find(({ code }) => code === chosen);
    return warehouse && named === chosen ? warehouse : refuse(`Warehouse ${named} is not yours`);
  }
}

export interface Operation {
  run(call: Call): unknown;
  /** "raw": the bare value, without the envelope of `code`, `msg` and `data`. */
  reply?: 'raw';
  /** The path that the signature covers, where it is not the request's own. */
  signedPath?: string;
}

/**
 * Calls that the server answers, by verb and path. A row that asks for the `login` or the `warehouse` is open to
 * signed requests only. A "*" stands for one last segment, the `tail`.
 */
export type Operations = Record<string, Operation>;
