const loaded = new WeakSet<() => unknown>();

/**
 * Loads code that the sign-in has not waited for. A browser never asks again for a script that has once failed to come,
 * so it is only asked when the server answers. In a phone shell the scripts are on the device.
 */
export async function loadLate<T>(load: () => Promise<T>): Promise<T> {
  if (!loaded.has(load) && location.protocol.startsWith('http'))
    await fetch('index.html', { method: 'HEAD', cache: 'no-store' });
  const code = await load();
  loaded.add(load);
  return code;
}
