import { HttpClient } from '@angular/common/http';
import { DestroyRef, Directive, ElementRef, Input, inject, output, type OnInit } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Throttles } from '../common/throttles';

export interface IconOptions {
  name: string;
  /** Milliseconds from one shape to the other. */
  speed?: number;
  easing?: string;
  size?: { w: number; h: number };
}

/** Starts slightly backwards, as a hand does before it throws. */
export const BACK_IN = 'cubic-bezier(0.6, -0.28, 0.735, 0.045)';

const defaults = { speed: 150, easing: 'linear', size: { w: 64, h: 64 } };

/** How an element comes to one of its shapes. */
interface Change {
  val: Keyframe;
  /** Set at once, and when the change has ended. */
  before?: Keyframe;
  after?: Keyframe;
  /** A further change, for which nobody waits. */
  animAfter?: Keyframe;
  /** The wait before it begins, in units of `speed`. */
  delayFactor?: number;
}

/** How one element of an icon comes to its second shape, and how it goes back. */
interface Move {
  el: string;
  to: Change;
  from: Change;
}

async function change(
  element: Element,
  { val, before, after, animAfter, delayFactor = 0 }: Change,
  speed: number,
  easing: string,
): Promise<void> {
  const timing = { duration: speed, easing, fill: 'forwards' } as const;
  if (before) element.animate([before], { fill: 'forwards' });
  await element.animate([val], { ...timing, delay: delayFactor * speed }).finished;
  if (after) element.animate([after], { fill: 'forwards' });
  if (animAfter) element.animate([animAfter], timing);
}

const line = (path: string): Change => ({ val: { d: `path("${path}")` } });
const turn = (degrees: number): Change => ({
  val: { transformOrigin: '32px 32px', transform: `rotate(${degrees}deg)` },
});

const icons: Record<string, { url: string; animation: Move[] }> = {
  downArrow: {
    url: 'assets/images/down-arrow.svg',
    animation: [
      {
        el: 'path',
        to: line('M 14.083963,30.420652 L 32.85761,7.258774 L 51.595463,30.420652'),
        from: line('M 14.083963,33.258774 L 32.85761,56.420652 L 51.595463,33.258774'),
      },
    ],
  },
  hamburgerCross: {
    url: 'assets/images/hamburger.svg',
    animation: [
      {
        el: 'path:nth-child(1)',
        to: line('M 12.972944,50.936147 L 51.027056,12.882035'),
        from: line('M 5.0916789,12 L 58.908321,12'),
      },
      {
        el: 'path:nth-child(2)',
        to: { val: { opacity: 0 } },
        from: { before: { transform: 'scale(0)' }, val: { transform: 'scale(1)', opacity: 1 } },
      },
      {
        el: 'path:nth-child(3)',
        to: line('M 12.972944,12.882035 L 51.027056,50.936147'),
        from: line('M 5.0916788,52 L 58.908321,52'),
      },
    ],
  },
  plusCross: {
    url: 'assets/images/plus.svg',
    animation: ['path:nth-child(1)', 'path:nth-child(2)'].map(el => ({ el, to: turn(45), from: turn(0) })),
  },
};

/** An icon of two shapes: three bars that turn into a cross, and back. */
@Directive({ selector: '[svg-icon]' })
export class SvgIconDirective implements OnInit {
  @Input({ required: true }) iconOptions!: IconOptions;
  readonly toggled = output<boolean>();
  /** False is the icon as its file draws it. */
  state = false;
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly http = inject(HttpClient);
  private drawn?: Promise<void>;
  private readonly toggles = inject(Throttles).createThrottle(this.toggleIcon, this);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.toggles.subscription.unsubscribe());
  }

  ngOnInit(): void {
    void this.draw();
  }

  onIconClick(): void {
    this.toggles.subject.next();
  }

  /** Brings the icon to a shape; resolves when it has taken it. */
  async show(state: boolean): Promise<void> {
    const { name, speed, easing } = { ...defaults, ...this.iconOptions };
    if (state === this.state || !this.element.firstElementChild) return;
    const moves = icons[name].animation.map(({ el, to, from }) =>
      change(this.element.querySelector(el)!, state ? to : from, speed, easing),
    );
    // A sheet may be gone before its icon has turned: the way back starts from here.
    this.state = state;
    await Promise.all(moves);
  }

  private async toggleIcon(): Promise<void> {
    await this.draw();
    const wanted = !this.state;
    await this.show(wanted);
    if (this.state === wanted) this.toggled.emit(wanted);
  }

  /** A file that was lost is read again at the next press. */
  private draw(): Promise<void> {
    return (this.drawn ??= this.readFile().catch(() => (this.drawn = undefined)));
  }

  private async readFile(): Promise<void> {
    const icon = icons[this.iconOptions.name];
    if (!icon) return;
    const file = await firstValueFrom(this.http.get(icon.url, { responseType: 'text' }));
    const svg = new DOMParser().parseFromString(file, 'image/svg+xml').documentElement;
    const { w, h } = { ...defaults, ...this.iconOptions }.size;
    for (const [name, value] of Object.entries({ viewBox: '0 0 64 64', width: w, height: h }))
      svg.setAttribute(name, String(value));
    this.element.prepend(svg);
  }
}
