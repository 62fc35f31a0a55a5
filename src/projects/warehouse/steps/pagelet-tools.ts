import { DestroyRef, inject } from '@angular/core';
import { FlowService } from '@core/flow/flow-service';
import type { FlowMessage } from '@core/records/flow-message';
import { PageService } from '@core/pages/page-service';
import { AppState } from '@core/state/app-state';
import { take } from 'rxjs';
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
    appState: inject(AppState),
    bookings: inject(Bookings),
  };
  const { unseen } = ground.bookings;
  const pageService = inject(PageService);
  const owner = inject(DestroyRef);

  return async (message, work) => {
    const route = ground.appState.activeFlowRoute;
    route?.wentOn.next();
    let isLeft = false;
    route?.abandoned.pipe(take(1)).subscribe(() => (isLeft = true));
    const isLive = () => !isLeft && !owner.destroyed;
    try {
      const result = await work(flowTools(ground, message, isLive));
      // A pagelet that stays shows what it has booked. One that has handed on leaves that to the next page.
      if (!route?.isWorking) unseen.finish();
      return result;
    } catch (failure) {
      if (failure === PASS_DROPPED) return undefined;
      unseen.cutShort();
      void pageService.showTruth(failure);
      throw failure;
    }
  };
}
