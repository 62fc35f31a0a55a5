/*
 * Checks `loadLate` and `loadInTime` with a stubbed `fetch` as the network and `load` as the
 * script's own import. Failures are queued with the `Once` mocks; when these are used up, the
 * working defaults set before each test answer again, so a second call can show the recovery.
 */
import { loadInTime, loadLate } from './load-late';

let server: ReturnType<typeof vi.fn<typeof fetch>>;
let load: ReturnType<typeof vi.fn<() => Promise<string>>>;

const lost = () => Promise.reject(new TypeError('Failed to fetch'));

beforeEach(() => {
  server = vi.fn(async () => new Response());
  vi.stubGlobal('fetch', server);
  load = vi.fn(async () => 'code');
});

it('code that is lost on its way is asked for once more, and then stays', async () => {
  load.mockImplementationOnce(lost);
  expect([await loadLate(load), await loadLate(load)]).toEqual(['code', 'code']);
  expect(load).toHaveBeenCalledTimes(2);
});

const withoutNetwork: Record<string, () => unknown> = {
  'there is no network': () => server.mockImplementationOnce(lost),
  'a gateway answers': () => server.mockResolvedValueOnce(new Response(null, { status: 502 })),
  'the line is cut meanwhile': () => {
    // The order of the answers matters: the first `fetch` succeeds, the load is lost, and the next
    // `fetch` is lost too, which makes it a matter of the network.
    load.mockImplementationOnce(lost);
    server.mockResolvedValueOnce(new Response()).mockImplementationOnce(lost);
  },
};

it('a gateway that lets through only what the scripts need keeps nobody out', async () => {
  // Answers 405 as soon as a request names a method, and 200 to a plain one.
  server.mockImplementation(async (_, init) => new Response(null, { status: init?.method ? 405 : 200 }));
  expect(await loadLate(load)).toBe('code');
});

it.each(Object.entries(withoutNetwork))(
  'where %s that is said, and the next press brings it',
  async (_, fail) => {
    fail();
    await expect(loadLate(load)).rejects.toThrow('No answer from the server');
    expect(await loadLate(load)).toBe('code');
  },
);

it('no script is asked for without a network, since an older browser would never ask again', async () => {
  server.mockImplementation(lost);
  await expect(loadLate(load)).rejects.toThrow();
  expect(load).not.toHaveBeenCalled();
});

it('code that the server has no longer fails as such', async () => {
  // The network answers throughout, so the loader's own error has to come through.
  load.mockImplementation(lost);
  await expect(loadLate(load)).rejects.toThrow('Failed to fetch');
});

it('work in the background waits for the network', async () => {
  vi.useFakeTimers();
  // Two losses in a row, after which the code must arrive within the 30 simulated seconds.
  server.mockImplementationOnce(lost).mockImplementationOnce(lost);
  const code = loadInTime(load);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await code).toBe('code');
});
