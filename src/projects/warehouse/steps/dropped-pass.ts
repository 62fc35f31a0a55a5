/** Thrown to end a pass without a word. */
export const PASS_DROPPED = new Error('The pass ends here');

/**
 * Makes a gate that lets one call through and drops those `about` the same thing that follow within `ms`, and the pass
 * with them: a hand that presses twice must not book twice. A flow makes its gate beside its steps, so that it holds for
 * all passes.
 */
export function oncePer(ms: number): <R>(call: () => Promise<R>, about?: unknown) => Promise<R> {
  let last = -Infinity;
  let lastAbout: unknown;
  return (call, about) => {
    const now = performance.now();
    if (now - last < ms && about === lastAbout) throw PASS_DROPPED;
    last = now;
    lastAbout = about;
    return call().catch(failure => {
      // The pause is for what was booked: what was refused is mended at once.
      last = -Infinity;
      throw failure;
    });
  };
}
