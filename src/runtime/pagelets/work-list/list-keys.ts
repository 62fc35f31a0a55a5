import { DOCUMENT, Directive, ElementRef, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { Cursor } from '@core/input/cursor';
import { FIELDS } from '@core/input/cursor-target';
import { InputGate } from '@core/input/input-gate';
import { WorkListComponent } from './work-list';

/** No press moves further. A mouse that does has copied the text of a row. */
const TAP_PX = 8;

const ROWS = 'tbody tr[tabindex]';
const OPEN_ROWS = `${ROWS}:not(.done, .later)`;
const LINES = `thead tr, ${ROWS}, no-rows, mat-paginator, .scrollControlPanel`;

/** Where the cursor can stand in a line. A row stands for its main button. */
const stopsOf = (line: HTMLElement): HTMLElement[] => [
  ...(line.matches(ROWS) ? [line] : []),
  ...line.querySelectorAll<HTMLElement>('button:not(.row-button, :disabled, [aria-disabled=true])'),
];

/**
 * Works a table with keys alone: up and down between head, rows and paginator, left and right between the buttons
 * of one of them, Enter to choose a row, and the page keys to turn pages.
 */
@Directive()
export class ListKeys {
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly document = inject(DOCUMENT);
  private readonly cursor = inject(Cursor);
  private readonly gate = inject(InputGate);
  private readonly list = inject(WorkListComponent);
  private hasArrived = false;
  /** The row that had the cursor last, counted from the top. */
  private at?: number;
  private cameToOpenRow = false;

  constructor() {
    // Not every key shall have the screen checked.
    inject(NgZone).runOutsideAngular(() => {
      fromEvent<KeyboardEvent>(this.document, 'keydown')
        .pipe(takeUntilDestroyed())
        .subscribe(event => !event.defaultPrevented && this.answer(event) && event.preventDefault());
      this.element.addEventListener('focusin', ({ target }) => {
        this.at = this.rows.indexOf(target as HTMLElement);
        this.cameToOpenRow = (target as HTMLElement).matches(OPEN_ROWS);
      });
      this.element.addEventListener('click', ({ target }) => this.followTo(target as Element), true);
      this.keepDragsFromRows();
    });
  }

  /**
   * On a page that is about its list the cursor comes with the first rows. In any list it stays at its place, but goes
   * on from a row that has been done there. Where the search has failed it waits to search again.
   */
  onNewRows(): void {
    this.gate.noteNewScreen();
    if (this.list.autoFocus && !this.hasArrived)
      this.cursor.moveTo(this.find('[cdkFocusInitial]') ?? this.firstOpenRow);
    else if (this.isCursorLost || (this.cameToOpenRow && this.find(`${ROWS}:is(.done, .later):focus`))) {
      const next = this.rows[this.at ?? -1];
      this.cursor.moveTo(next?.matches(OPEN_ROWS) ? next : this.firstOpenRow);
    }
    this.hasArrived ||= !!this.rows.length;
  }

  /** Once the rows have been drawn. */
  toFirstOpenRow(): void {
    this.cursor.moveTo(() => this.firstOpenRow);
  }

  /** Enter goes on with the row whose button he has touched. */
  private followTo(touched: Element): void {
    this.cursor.moveTo(touched.closest('.row-button')?.closest<HTMLElement>(ROWS));
  }

  private keepDragsFromRows(): void {
    let start = { x: 0, y: 0 };
    this.element.addEventListener('mousedown', event => (start = event));
    const judge = (event: MouseEvent) => {
      const isDrag = Math.hypot(event.x - start.x, event.y - start.y) > TAP_PX;
      // A key clicks as well, and has no place.
      if (event.detail && isDrag && !(event.target as Element).closest('button')) event.stopPropagation();
    };
    this.element.addEventListener('click', judge, true);
  }

  private get rows(): HTMLElement[] {
    return [...this.element.querySelectorAll<HTMLElement>(ROWS)];
  }

  private get firstOpenRow(): HTMLElement | null {
    return (
      this.find(OPEN_ROWS) ?? this.find(ROWS) ?? this.find('no-rows button') ?? this.find('thead button')
    );
  }

  private get isCursorLost(): boolean {
    return (
      (this.list.autoFocus || this.at !== undefined) && this.document.activeElement === this.document.body
    );
  }

  /** True when the key was meant for the list. */
  private answer({ key, target }: KeyboardEvent): boolean {
    if (this.isCursorLost && key.startsWith('Arrow')) return this.go(this.firstOpenRow);
    if (!(target instanceof HTMLElement) || !this.element.contains(target) || target.matches(FIELDS))
      return false;
    const line = target.closest<HTMLElement>(LINES);
    if (!line) return false;
    switch (key) {
      case 'ArrowUp':
      case 'ArrowDown':
        return this.go(this.stopBeyond(line, key === 'ArrowUp' ? -1 : 1));
      case 'ArrowLeft':
      case 'ArrowRight': {
        const stops = stopsOf(line);
        return this.go(stops[stops.indexOf(target) + (key === 'ArrowLeft' ? -1 : 1)] ?? stops[0]);
      }
      case 'PageUp':
      case 'PageDown':
        return this.turnPage(key === 'PageUp' ? 'previous' : 'next');
      case 'Enter':
        if (target !== line) return false;
        (line.querySelector<HTMLElement>('.row-button') ?? line).click();
        return true;
      default:
        return false;
    }
  }

  private stopBeyond(line: HTMLElement, way: 1 | -1): HTMLElement | undefined {
    const lines = [...this.element.querySelectorAll<HTMLElement>(LINES)];
    for (let at = lines.indexOf(line) + way; at in lines; at += way) {
      const stops = stopsOf(lines[at]);
      if (stops.length) return stops.find(stop => stop.matches(turning('next'))) ?? stops[0];
    }
    return undefined;
  }

  private turnPage(way: 'previous' | 'next'): boolean {
    const button = this.find(turning(way));
    if (!button) return false;
    button.click();
    this.toFirstOpenRow();
    return true;
  }

  private go(stop?: HTMLElement | null): true {
    this.cursor.moveTo(stop);
    return true;
  }

  private find(selector: string): HTMLElement | null {
    return this.element.querySelector(selector);
  }
}

const turning = (way: 'previous' | 'next'): string => `.mat-mdc-paginator-navigation-${way}`;
