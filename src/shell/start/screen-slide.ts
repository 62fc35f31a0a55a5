import { Directive, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, ResolveEnd, Router, type ActivatedRouteSnapshot } from '@angular/router';

/** Milliseconds that one screen takes to push the other out. */
const SLIDE_MS = 100;

/** The login page lies above the main page: signing in moves up, logging out moves down. */
const order = ['HomePage', 'MainPage'];

const screenOf = (root: ActivatedRouteSnapshot): number => order.indexOf(root.firstChild?.data['animation']);

/**
 * Slides the entering screen in while the leaving one moves out. The router takes the leaving screen away
 * at once, so a picture taken of it before plays its part.
 */
@Directive({ selector: '[screenSlide]' })
export class ScreenSlide {
  private readonly frame: HTMLElement = inject(ElementRef).nativeElement;
  private readonly router = inject(Router);
  private leave?: () => void;

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe(event => {
      if (event instanceof ResolveEnd) {
        this.leave = this.prepare(
          screenOf(this.router.routerState.snapshot.root),
          screenOf(event.state.root),
        );
      } else if (event instanceof NavigationEnd) {
        this.leave?.();
      }
    });
  }

  private prepare(from: number, to: number): (() => void) | undefined {
    const leaving = this.frame.querySelector('router-outlet + *');
    if (!leaving || from < 0 || to < 0 || from === to) return undefined;
    const picture = leaving.cloneNode(true) as HTMLElement;
    const away = to > from ? 100 : -100;
    return () => {
      const entering = this.frame.querySelector('router-outlet + *');
      if (!entering?.animate) return;
      picture.inert = true;
      this.frame.append(picture);
      const slide = picture.animate({ transform: ['none', `translateY(${-away}%)`] }, SLIDE_MS);
      slide.onfinish = slide.oncancel = () => picture.remove();
      entering.animate({ transform: [`translateY(${away}%)`, 'none'] }, SLIDE_MS);
    };
  }
}
