/** Nobody has read a screen, let alone fetched its goods, within this time. */
const UNSEEN_MS = 500;

/** Where a gloved finger comes down when it means the same spot. */
const FINGER_PX = 24;

interface Tap {
  x: number;
  y: number;
  /** What lay under the finger. */
  target: EventTarget | null;
  /** The tap brings the cursor into a text field. */
  bringsCursor?: boolean;
}

/** A tap, or the name of a key; Enter has the code before it in its name. */
export type Press = Tap | string;

const isTap = (press: Press): press is Tap => typeof press !== 'string';

/** Enter repeats any Enter, and a code only itself. */
const isSame = (press: Press, first: Press): boolean =>
  isTap(press) && isTap(first)
    ? Math.hypot(press.x - first.x, press.y - first.y) < FINGER_PX
    : press === first || (press === 'Enter' && !isTap(first) && first.startsWith(press));

/** A button may take itself away, with its message or its list. */
const hasChangedThings = (press: Press): boolean =>
  isTap(press) && (!!press.bringsCursor || document.elementFromPoint(press.x, press.y) !== press.target);

/** Knows a key, a trigger or a finger that bounces onto what its first press has brought. */
export class Presses {
  private latest?: { press: Press; at: number };
  /** When the latest press has brought it. */
  private newScreenAt?: number;

  noteNewScreen(): void {
    this.newScreenAt = performance.now();
  }

  /**
   * True when the press only repeats the one before it, too soon for anyone to have seen what that has brought. A
   * `senseless` one would not be meant on the same screen either.
   */
  hear(press: Press, at: number, senseless = false): boolean {
    const { latest, newScreenAt } = this;
    const repeats =
      !!latest &&
      isSame(press, latest.press) &&
      at - (newScreenAt ?? latest.at) < UNSEEN_MS &&
      (senseless || newScreenAt !== undefined || hasChangedThings(latest.press));
    if (repeats) return true;
    this.latest = { press, at };
    this.newScreenAt = undefined;
    return false;
  }
}
