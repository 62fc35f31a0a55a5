import { EventEmitter, InjectionToken, Injector, type Type, type ViewContainerRef } from '@angular/core';
import {
  OverlayConfig,
  createFlexibleConnectedPositionStrategy,
  createGlobalPositionStrategy,
  createOverlayRef,
  type ConnectedPosition,
  type OverlayRef,
  type PositionStrategy,
} from '@angular/cdk/overlay';
import { ComponentPortal } from '@angular/cdk/portal';
import { filter, tap, type Observable } from 'rxjs';
import type { OpenValue } from '../records/open';

/** Answers the data record of a component that is created outside any page's markup. */
export const COMPONENT_CONTROL = new InjectionToken<OpenValue>('app.componentControl.inject');

/**
 * What every popover finds in its data record. It ends by emitting its outcome once, as a value or an
 * error, and disposing the overlay.
 */
export interface OverlayContext<T = unknown> {
  overlayRef: OverlayRef;
  overlayEmitter: EventEmitter<T>;
}

/** Escape, unless it is for a list that lies over the popover. Whoever has pressed it is told that it was of use. */
export const escapesFrom = (overlayRef: OverlayRef): Observable<Event> =>
  overlayRef.keydownEvents().pipe(
    filter(({ key }) => key === 'Escape'),
    tap(event => event.preventDefault()),
  );

/** The corner of the origin that a popover hangs on, and the corner that it hangs by. */
export interface PopoverPositions {
  originPos?: Partial<Pick<ConnectedPosition, 'originX' | 'originY'>>;
  overlayPos?: Partial<Pick<ConnectedPosition, 'overlayX' | 'overlayY'>>;
}

export const centredBelow: PopoverPositions = {
  originPos: { originX: 'center' },
  overlayPos: { overlayX: 'center' },
};

export const componentInjector = (parent: Injector, data: object): Injector =>
  Injector.create({ parent, providers: [{ provide: COMPONENT_CONTROL, useValue: data }] });

export const centred = (injector: Injector): PositionStrategy =>
  createGlobalPositionStrategy(injector).centerHorizontally().centerVertically();

/** Under the origin, or above it where the screen ends. */
export function beside(
  injector: Injector,
  origin: Element,
  positions: PopoverPositions = {},
): PositionStrategy {
  const below: ConnectedPosition = {
    ...{ originX: 'start', originY: 'bottom', overlayX: 'start', overlayY: 'top' },
    ...positions.originPos,
    ...positions.overlayPos,
  };
  const above: ConnectedPosition = { ...below, originY: 'top', overlayY: 'bottom' };
  return createFlexibleConnectedPositionStrategy(injector, origin).withPositions([below, above]).withPush();
}

/** Opens a component over the page; its data record is extended in place by the `OverlayContext`. */
export function attachPopover<T>(
  injector: Injector,
  component: Type<unknown>,
  data: Partial<OverlayContext<T>>,
  config: OverlayConfig,
  viewContainer?: ViewContainerRef | null,
): OverlayContext<T> {
  const context = Object.assign(data, {
    overlayRef: createOverlayRef(injector, new OverlayConfig(config)),
    overlayEmitter: data.overlayEmitter ?? new EventEmitter<T>(),
  });
  context.overlayRef.attach(
    new ComponentPortal(component, viewContainer ?? null, componentInjector(injector, context)),
  );
  return context;
}
