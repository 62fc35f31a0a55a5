/** What a test can read of the phone shell's stand-in, and do to it, as `window.phoneShell`. */
interface PhoneShell {
  /** Every call of the terminal, in order. */
  calls: { service: string; action: string; args: unknown[] }[];
  /** The labels that came out of the printer, in ZPL. */
  labels: string[];
  /** The height of the screen's keyboard, 0 while it is down. */
  readonly keyboard: number;
  /** Lets the next calls of an action (one unless given) be slow, refused with a text, or both. */
  fail(action: string, fault: { wait?: number; refuse?: string; times?: number }): void;
  /** Reports an event to the terminal, such as "Keyboard_Shown" with its height. */
  report(event: string, data?: unknown): void;
  pressBack(): void;
}

interface Window {
  phoneShell: PhoneShell;
}
