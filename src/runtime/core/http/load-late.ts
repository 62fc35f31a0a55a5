import { pause } from '../events/timing';
import { Unanswered } from '../records/reply';

/** Where there is no way to the server, a request could wait for minutes. */
const PATIENCE_MS = 10_000;

/** What has come, or is on its way. */
const loads = new WeakMap<() => unknown, Promise<unknown>>();
let question: Promise<void> | undefined;

/**
 * Loads code that the first screen does without, and once more if it is lost on its way. It fails as `Unanswered` where
 * there is no network, and otherwise where the server has that code no longer.
 */
export function loadLate<T>(load: () => Promise<T>): Promise<T> {
  const known = loads.get(load) as Promise<T> | undefined;
  if (known) return known;
  const code = loadTwice(load);
  loads.set(load, code);
  code.catch(() => loads.delete(load));
  return code;
}

/** The same for work in the background, where nobody would ask again: it waits for the network. */
export async function loadInTime<T>(load: () => Promise<T>): Promise<T> {
  try {
    return await loadLate(load);
  } catch {
    await pause(PATIENCE_MS);
    return loadInTime(load);
  }
}

async function loadTwice<T>(load: () => Promise<T>): Promise<T> {
  let failure: unknown;
  for (let tries = 0; tries < 2; tries++) {
    await reachServer();
    try {
      return await load();
    } catch (thrown) {
      failure = thrown;
    }
  }
  await reachServer();
  throw failure;
}

/** An older browser never asks again for a script that has once failed to come, so it only may when the server answers. */
async function reachServer(): Promise<void> {
  // In a phone shell the scripts are on the device.
  if (location.protocol.startsWith('http')) await (question ??= ask().finally(() => (question = undefined)));
}

async function ask(): Promise<void> {
  const signal = AbortSignal.timeout(PATIENCE_MS);
  // In the way of the scripts themselves: some gateways let nothing else through.
  const reply = await fetch('index.html', { cache: 'no-store', signal }).catch(() => undefined);
  if (!reply?.ok) throw new Unanswered('No answer from the server');
}
