/**
 * Some scanners send a key only when the page is through with the one before: on a busy page that is no pause of theirs.
 * Fingers, and all other scanners, go on before the page has even heard that a key was released.
 */
export class PagePace {
  #freeAt = 0;
  #heardAt = 0;
  /** For how long the page had been free as the latest key was released. */
  #idleMs = Infinity;

  /** The page has a key before it, or is through with it. */
  note(): void {
    this.#freeAt = performance.now();
  }

  noteRelease(at: number): void {
    this.#heardAt = performance.now();
    this.#idleMs = at < this.#freeAt ? Infinity : at - this.#freeAt;
  }

  /** Whoever presses a key then does not wait for the page. */
  isOutrunAt(at: number): boolean {
    return at < this.#heardAt;
  }

  /** How long somebody has paused since that key. */
  pause(since: number, at: number): number {
    return at - (this.isOutrunAt(at) ? since : Math.max(since, this.#heardAt - this.#idleMs));
  }
}
