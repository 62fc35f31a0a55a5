import { FINGER_PX } from './input-gate';

/** Nobody has read a screen, let alone fetched its goods, within this time. */
const UNSEEN_MS = 500;

/** A tap, or an Enter with all that was scanned or keyed before it; for a bare Enter that is nothing. */
type Press = { x: number; y: number } | string;

const repeats = (press: Press, first: Press): boolean =>
  typeof press === 'string' || typeof first === 'string'
    ? typeof first === 'string' && (press === '' || press === first)
    : Math.hypot(press.x - first.x, press.y - first.y) < FINGER_PX;

/** Knows a key, a trigger or a finger that has bounced onto the screen which its first press has brought. */
export class SecondPress {
  /** Whether the latest press is such a one. */
  isLatest = false;
  private latest?: Press;
  private keyed = '';
  /** Until the operator does something else on it. */
  private screen?: { broughtBy: Press; at: number };

  noteNewScreen(): void {
    this.screen = this.latest === undefined ? undefined : { broughtBy: this.latest, at: performance.now() };
    this.latest = undefined;
    this.isLatest = false;
  }

  /** `code` is the scan that the key ends. */
  hearKey({ key, timeStamp }: KeyboardEvent, code?: string): void {
    if (key === 'Enter') return this.hear(code ?? this.keyed, timeStamp);
    // Whoever moves the cursor means the Enter that follows.
    if (key?.startsWith('Arrow')) this.screen = undefined;
    this.hearText(key);
  }

  /** Some scanners put their code into the field without a key. */
  hearText(text: string): void {
    this.keyed += text;
    this.isLatest = false;
  }

  hearTap({ clientX: x, clientY: y, timeStamp }: MouseEvent): void {
    this.hear({ x, y }, timeStamp);
  }

  private hear(press: Press, at: number): void {
    const { screen } = this;
    this.isLatest = !!screen && at - screen.at < UNSEEN_MS && repeats(press, screen.broughtBy);
    if (!this.isLatest) this.screen = undefined;
    this.latest = press;
    this.keyed = '';
  }
}
