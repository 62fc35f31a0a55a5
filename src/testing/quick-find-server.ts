/*
 * Puts spies in place of the two quick find methods of `DataService`, so that a page searches
 * fixed rows. Each call is recorded, waits for `answering`, then fails with `failure` or resolves
 * to a copy of its reply. The spies sit on the prototype before the page opens, so searches made
 * while it opens are caught too.
 */
import type { Type } from '@angular/core';
import type { Condition, PointCutConditions } from '@core/conditions/condition-tree';
import type { PageBase } from '@core/pages/page-base';
import { DataService } from '@core/services/data-service';
import type { QueryBody } from '@pagelets/quick-find/quick-find-options';
import '@projects/registrations';
import { PageScreen } from './page-screen';

type Request = QueryBody & { conditions: PointCutConditions; pagination?: object };

/** Answers the quick find of a page with fixed rows, for l.chen in warehouse W1. */
export class QuickFindServer {
  readonly queries: Request[] = [];
  readonly counts: Request[] = [];
  failure?: Error;
  /** Each answer waits for it. */
  answering?: Promise<unknown>;

  private constructor(rows: object[]) {
    const answer = (seen: Request[], reply: unknown) => async (_: unknown, __: unknown, request: object) => {
      // Copied at the time of the call, so later changes to the request object don't alter the
      // record.
      seen.push(structuredClone(request as Request));
      await this.answering;
      // Looked up after the wait, so a test can still set it while an answer is held back.
      if (this.failure) throw this.failure;
      return structuredClone(reply);
    };
    vi.spyOn(DataService.prototype, 'doQuickFind').mockImplementation(answer(this.queries, rows));
    // The count is 12 however many rows were given.
    vi.spyOn(DataService.prototype, 'doQuickFindCount').mockImplementation(answer(this.counts, 12));
  }

  static async open(page: Type<PageBase>, rows: object[], body?: object) {
    const server = new QuickFindServer(rows);
    const screen = await PageScreen.open(page, body, {
      $loginUser: { loginName: 'l.chen', warehouse: { value: 'W1' } },
    });
    await screen.wait(300);
    return { server, screen };
  }

  /** The conditions of the last query in words, one text for each point cut. */
  get asked(): string[] {
    // Two conditions under `AND` become "zone = A AND qty > 3"; a point cut without a list gives
    // an empty text. Before the first query this throws.
    return Object.values(this.queries.at(-1)!.conditions).map(({ op: junction, list = [] }) =>
      (list as Condition[]).map(({ name, op, value }) => `${name} ${op} ${value}`).join(` ${junction} `),
    );
  }
}
