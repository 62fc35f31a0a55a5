import type { NgZone } from '@angular/core';

/** Milliseconds for each pixel: slow enough to read along. */
const PACE = 20;
const SLIDE_MS = 500;

/** What scrolls the rows of a table. */
const scrollerOf = (table: Element): Element => table.closest('.tableContainer') ?? table;

/** Keeps a long table moving until the button that began it is pressed again, or has gone with its rows. */
export class AutoScroll {
  private running?: { button: Element; timer: ReturnType<typeof setInterval> };

  constructor(private readonly zone: NgZone) {}

  toggle(table: Element, button: Element, way: 1 | -1): void {
    const wasRunning = this.running?.button === button;
    this.stop();
    if (wasRunning) return;
    const scroller = scrollerOf(table);
    const move = () => (button.isConnected ? scroller.scrollBy(0, way) : this.stop());
    const timer = this.zone.runOutsideAngular(() => setInterval(move, PACE));
    this.running = { button, timer };
    mark(button, true);
  }

  stop(): void {
    if (!this.running) return;
    clearInterval(this.running.timer);
    mark(this.running.button, false);
    this.running = undefined;
  }
}

function mark(button: Element, isRunning: boolean): void {
  for (const each of [button, button.parentElement]) each?.classList.toggle('selected', isRunning);
}

/** Brings a row to the top, under the head of its table. */
export function scrollToRow(list: Element, id: string): void {
  const row = [...list.querySelectorAll('[id]')].find(element => element.id === id);
  if (!row) return;
  const scroller = scrollerOf(row);
  const head = scroller.querySelector<HTMLElement>('thead, mat-header-row')?.offsetHeight ?? 0;
  const top = row.getBoundingClientRect().top - scroller.getBoundingClientRect().top - head;
  scroller.scrollBy({ top, behavior: 'smooth' });
}

/** Slides table and paginator up by the height of the paginator, or back. */
export function liftTable(list: Element, isLifted: boolean): void {
  const paginator = list.querySelector<HTMLElement>('mat-paginator');
  const container = list.querySelector<HTMLElement>('.tableContainer');
  if (!paginator || !container) return;
  const height = isLifted ? paginator.offsetHeight : 0;
  const lift = `${-height}px`;
  // The last row must not stay under the paginator.
  container.style.paddingBottom = `${height}px`;
  Object.assign(container.style, { transition: `margin-top ${SLIDE_MS}ms`, marginTop: lift });
  Object.assign(paginator.style, { transition: `transform ${SLIDE_MS}ms`, transform: `translateY(${lift})` });
}
