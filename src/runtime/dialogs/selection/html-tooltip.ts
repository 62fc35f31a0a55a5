/*
 * Opens a popover with markup when the mouse enters the element and tells it to hide when the
 * mouse leaves, when another tooltip shows or when the element is destroyed. The hide signal goes
 * through one emitter that is handed to the popover, and the popover's container closes itself a
 * moment later.
 */
import {
  DestroyRef,
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  inject,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Subject } from 'rxjs';
import { Dialogs } from '@core/dialogs/dialogs';
import { centredBelow } from '@core/dialogs/popover';
import { SafeHtmlContainer } from '../safe-html-container';

/** Shows a piece of markup under its element while the mouse is over it. */
@Directive({
  selector: '[tooltip]',
  host: { '(mouseenter)': 'onMouseEnter()', '(mouseleave)': 'onMouseLeave()' },
})
export class HtmlTooltipDirective implements OnInit, OnDestroy {
  @Input() tooltip?: string;
  /** Every tooltip names its element here when it shows, and the others go; null sends all away. */
  @Input() tooltipExclusive?: Subject<unknown>;
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly dialogs = inject(Dialogs);
  private readonly destroyRef = inject(DestroyRef);
  private readonly hideEmitter = new EventEmitter<string>();
  private isShown = false;

  ngOnInit(): void {
    // The element's own announcement comes back through this subject too and is ignored, or the
    // tooltip would hide as it opens.
    this.tooltipExclusive
      ?.pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(shown => shown === this.element || this.onMouseLeave());
  }

  ngOnDestroy(): void {
    this.onMouseLeave();
  }

  onMouseEnter(): void {
    if (this.tooltip && !this.isShown) this.show();
  }

  onMouseLeave(): void {
    this.isShown = false;
    this.hideEmitter.emit('hide');
  }

  show(): void {
    // Set before the popover is opened, so that another mouseenter does not open a second one.
    this.isShown = true;
    this.tooltipExclusive?.next(this.element);
    const data = { overlayEmitter: this.hideEmitter, html: this.tooltip };
    void this.dialogs.openPopover(
      SafeHtmlContainer,
      data,
      'flexibleOverlay',
      this.element,
      null,
      centredBelow,
      {
        hasBackdrop: false,
      },
    );
  }
}
