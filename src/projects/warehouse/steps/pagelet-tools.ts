import { DestroyRef, inject } from '@angular/core';
import { FlowService } from '@core/flow/flow-service';
import type { FlowMessage } from '@core/records/flow-message';
import { AppState } from '@core/state/app-state';
import { Bookings } from '../booking/bookings';
import { UnseenBookings } from '../booking/unseen-bookings';
import { flowTools, type FlowTools } from './flow-tools';

/**
 * Lets a pagelet work with the tools of a flow's step. Failures reach it, and after Back, Home or its own end a
 * row of calls stops where it is, so that no late answer drives the flow.
 */
export function injectWork(): <R>(
  message: FlowMessage,
  work: (tools: FlowTools) => Promise<R>,
) => Promise<R> {
  const ground = { flowService: inject(FlowService), appState: inject(AppState), bookings: inject(Bookings) };
  const unseen = inject(UnseenBookings);
  const owner = inject(DestroyRef);

  return async (message, work) => {
    let isLeft = false;
    const leaving = ground.appState.activeFlowRoute?.abandoned.subscribe(() => (isLeft = true));
    try {
      const result = await work(flowTools(ground, message, () => !isLeft && !owner.destroyed));
      // The pagelet shows it, or hands on.
      unseen.forget();
      return result;
    } catch (failure) {
      unseen.tell();
      throw failure;
    } finally {
      leaving?.unsubscribe();
    }
  };
}
