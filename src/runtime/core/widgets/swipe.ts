import { Directive, output } from '@angular/core';

/** In pixels, and in pixels a millisecond: a slower stroke scrolls. */
const SHORTEST = 10;
const SLOWEST = 0.3;
/** On a lower screen every stroke scrolls: what slid there would cover the work. */
const LOWEST_SCREEN = 560;

/** A quick stroke of the finger up or down the glass. */
@Directive({
  selector: '[swipeUp], [swipeDown]',
  host: { '(touchstart)': 'start = $event', '(touchend)': 'end($event)' },
})
export class SwipeDirective {
  readonly swipeUp = output();
  readonly swipeDown = output();
  protected start?: TouchEvent;

  protected end(event: TouchEvent): void {
    const [from, to] = [this.start?.changedTouches[0], event.changedTouches[0]];
    if (!from || !to || innerHeight < LOWEST_SCREEN) return;
    const way = to.clientY - from.clientY;
    const isVertical = Math.abs(way) > Math.abs(to.clientX - from.clientX);
    const ms = event.timeStamp - this.start!.timeStamp;
    if (!isVertical || Math.abs(way) < SHORTEST || Math.abs(way) < SLOWEST * ms) return;
    (way < 0 ? this.swipeUp : this.swipeDown).emit();
  }
}
