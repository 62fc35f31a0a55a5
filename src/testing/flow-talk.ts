import { provideHttpClient, withInterceptors } from '@angular/common/http';
import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Dialogs } from '@core/dialogs/dialogs';
import { FlowService } from '@core/flow/flow-service';
import { readableFailures } from '@core/http/readable-failures';
import { PageBase, type Refused } from '@core/pages/page-base';
import { PageService } from '@core/pages/page-service';
import { PageletEventType } from '@core/records/events';
import type { FlowMessage } from '@core/records/flow-message';
import type { OpenRecord } from '@core/records/open';
import { AppState } from '@core/state/app-state';
import { FailureTexts } from '@core/texts/failure-texts';
import { expiredLogin } from '@projects/warehouse/client/expired-login';
import { plainFigures } from '@projects/warehouse/client/plain-figures';
import { provideTranslations } from '@shell/start/translations';
import { from, ignoreElements } from 'rxjs';
import { speakEnglish } from './translation';

/** What a service answers: a value, a function of the body, or an `Error` to fail with. */
export type Answers = Record<string, unknown>;

export type Invocation = Parameters<FlowService['doInvocation']>;

class TalkPage extends PageBase {
  /** What the operator has entered stays. */
  keepsEntries = false;
  /** The entry at fault. Records that have changed since say nothing of it. */
  fault?: string;

  override initData(body: OpenRecord, _message: FlowMessage, refused?: Refused): void {
    this.body = body;
    this.keepsEntries = !!refused;
    this.fault = refused?.field ?? this.fault;
  }
}

/**
 * A conversation with a flow: the test plays the operator, who answers pages, and the services, which are
 * scripted by node path. Time is fake, so a talk takes no time and holds no race.
 */
export class FlowTalk {
  /** Every service call in order: node path and body. */
  readonly calls: [nodePath: string, body: unknown][] = [];
  /** What the operator was told, by a toast or an alert. */
  readonly toasts: string[] = [];
  readonly appState: AppState;
  readonly flowService: FlowService;
  /** Calls the real service. */
  protected readonly invoke: FlowService['doInvocation'];
  private routePath = '';
  private page?: TalkPage;

  constructor(
    protected readonly answers: Answers,
    providers: Provider[] = [],
  ) {
    vi.useFakeTimers();
    const say = async (told: unknown, values?: object) =>
      void this.toasts.push(TestBed.inject(FailureTexts).textOf(told, values));
    TestBed.configureTestingModule({
      providers: [
        provideTranslations(),
        provideHttpClient(withInterceptors([readableFailures, expiredLogin, plainFigures])),
        {
          provide: Dialogs,
          useValue: {
            showError: say,
            showInfo: say,
            showNews: say,
            showAlert: (_title: string, text: string, values?: object) => say(text, values),
            showObservableError: (failure: unknown) => from(say(failure)).pipe(ignoreElements()),
            showLoading: (work: () => unknown) => work(),
            letGo: () => undefined,
          },
        },
        {
          provide: Router,
          useValue: {
            navigate: (commands: [string], extras: Parameters<FlowTalk['open']>[1]) =>
              this.open(commands, extras),
          },
        },
        providers,
      ],
    });
    this.appState = TestBed.inject(AppState);
    this.flowService = TestBed.inject(FlowService);
    speakEnglish();
    this.invoke = this.flowService.doInvocation.bind(this.flowService);
    vi.spyOn(this.flowService, 'doInvocation').mockImplementation((...call) => {
      const [nodePath, , body] = call;
      this.calls.push([nodePath, structuredClone(body)]);
      return this.serve(...call);
    });
  }

  /** The step whose page is on screen, and the body it was given. */
  get screen(): { step?: string; path: string; body: OpenRecord } | undefined {
    const { page } = this;
    const { skipOn: _, cameFrom: __, ...body } = page?.body ?? {};
    return page && { step: page.navigation?.flowStep, path: this.routePath, body };
  }

  get cameFrom(): unknown {
    return this.page?.body['cameFrom'];
  }

  /** After a failure the form on screen stands as it was submitted. */
  get keepsEntries(): boolean {
    return !!this.page?.keepsEntries;
  }

  /** The entry that was refused last; empty when that is not known. */
  get fault(): string | undefined {
    return this.page?.fault;
  }

  /** The node paths called since the last look, without the body. */
  takeCalls(): string[] {
    return this.calls.splice(0).map(([nodePath]) => nodePath);
  }

  async start(nodePath: string, payload: object = {}, headers: object = {}): Promise<void> {
    this.flowService.navigate(nodePath, payload, headers);
    await this.settle();
  }

  /** The operator finishes the page on screen. */
  async answer(result: unknown = {}): Promise<void> {
    this.report(result);
    await this.settle();
  }

  async back(): Promise<void> {
    this.flowService.navigateBack();
    await this.settle();
  }

  settle(ms = 200): Promise<unknown> {
    return vi.advanceTimersByTimeAsync(ms);
  }

  protected report(data: unknown): void {
    this.page!.onPageLetEvent({ type: PageletEventType.NAVIGATION_NEXT, data });
  }

  protected async serve(...[nodePath, , body]: Invocation): Promise<unknown> {
    const answer = this.answers[nodePath];
    const value = typeof answer === 'function' ? await answer(body) : answer;
    if (value instanceof Error) throw value;
    return value;
  }

  /** Plays the router: the page of a step that is shown again is kept, every other one is made anew. */
  private async open(
    [path]: [string],
    { queryParams }: { queryParams: { dataKey: string; step?: string } },
  ): Promise<boolean> {
    await Promise.resolve();
    if (path !== this.routePath || queryParams.step !== this.page?.navigation?.flowStep) {
      if (this.page) this.page.isGone = true;
      this.routePath = path;
      this.page = undefined;
      const routeData = TestBed.inject(PageService).retriveRouteData(queryParams.dataKey);
      if (routeData && path.includes('/page/MainPage/')) {
        this.page = new TalkPage();
        this.page.onPageInit({ routeData }, this.appState.activeFlowRoute);
      }
    }
    return true;
  }
}
