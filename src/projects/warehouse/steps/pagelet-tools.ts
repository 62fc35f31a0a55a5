import { DestroyRef, inject } from '@angular/core';
import { FlowService } from '@core/flow/flow-service';
import type { FlowMessage } from '@core/records/flow-message';
import { PageService } from '@core/pages/page-service';
import { AppState } from '@core/state/app-state';
import { TranslateService } from '@ngx-translate/core';
import { Bookings } from '../booking/bookings';
import { PASS_DROPPED } from './dropped-pass';
import { flowTools, type FlowTools } from './flow-tools';

/**
 * Lets a pagelet work with the tools of a flow's step. Failures reach it, and after Back, Home or its own end a
 * row of calls stops where it is, so that no late answer drives the flow.
 */
export function injectWork(): <R>(
  message: FlowMessage,
  work: (tools: FlowTools) => Promise<R>,
) => Promise<R | undefined> {
  const ground = {
    flowService: inject(FlowService),
    translateService: inject(TranslateService),
    appState: inject(AppState),
    bookings: inject(Bookings),
  };
  const { unseen } = ground.bookings;
  const pageService = inject(PageService);
  const owner = inject(DestroyRef);

  return async (message, work) => {
    const route = ground.appState.activeFlowRoute;
    let isLeft = false;
    const leaving = route?.abandoned.subscribe(() => (isLeft = true));
    const tools = flowTools(ground, message, () => !isLeft && !owner.destroyed);
    let afterwards: Promise<void> | undefined;
    try {
      const result = await work(tools);
      // A pagelet that stays shows what it has booked. One that has handed on leaves that to the next page.
      if (!route?.isWorking) unseen.finish();
      return result;
    } catch (failure) {
      if (failure === PASS_DROPPED) return undefined;
      unseen.cutShort();
      // The pagelet tells of it at once, whatever becomes of the records that are read now.
      afterwards = pageService.showTruth(failure, tools);
      throw failure;
    } finally {
      void Promise.resolve(afterwards).then(() => leaving?.unsubscribe());
    }
  };
}
