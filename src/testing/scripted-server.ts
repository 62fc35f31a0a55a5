import { TestBed } from '@angular/core/testing';
import { FlowService } from '@core/flow/flow-service';
import { AppState } from '@core/state/app-state';

/** Stands in for the warehouse services behind a page that calls them by itself. The operator is "l.chen". */
export class ScriptedServer {
  /** The name and the body of each call. */
  readonly calls: [string, unknown][] = [];
  private readonly answers = new Map<string, (() => unknown)[]>();

  constructor() {
    const flowService = TestBed.inject(FlowService);
    const invoke = flowService.doInvocation.bind(flowService);
    Object.assign(TestBed.inject(AppState).context, {
      $loginUser: { loginName: 'l.chen', warehouse: { value: 'WH1' } },
    });
    vi.spyOn(flowService, 'doInvocation').mockImplementation(async (nodePath, message, body, options) => {
      if (nodePath.startsWith('Runtime.')) return invoke(nodePath, message, body, options);
      const name = nodePath.split(':')[1];
      this.calls.push([name, body]);
      return this.answers.get(name)?.shift()?.();
    });
  }

  /** What the next calls of this name end with: an error fails them. All others succeed without a result. */
  answer(name: string, ...answers: unknown[]): void {
    this.answers.set(
      name,
      answers.map(answer => () => (answer instanceof Error ? Promise.reject(answer) : answer)),
    );
  }

  /** The bodies of the calls of this name. */
  got(name: string): unknown[] {
    return this.calls.filter(([called]) => called === name).map(([, body]) => body);
  }
}
