/** Thrown to end a pass without a word. */
export const PASS_DROPPED = new Error('The pass ends here');

/**
 * Makes a gate that lets one call through and drops those that follow within `ms`, and the pass with them:
 * a hand that presses twice must not book twice. A flow makes its gate beside its steps, so that it holds for
 * all passes.
 */
export function oncePer(ms: number): <R>(call: () => Promise<R>) => Promise<R> {
  let last = -Infinity;
  return call => {
    const now = performance.now();
    if (now - last < ms) throw PASS_DROPPED;
    last = now;
    return call().catch(failure => {
      // The pause is for what was booked: what was refused is mended at once.
      last = -Infinity;
      throw failure;
    });
  };
}
