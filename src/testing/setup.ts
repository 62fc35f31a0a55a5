import 'zone.js';

// A whole page takes its time on a busy machine.
vi.setConfig({ testTimeout: 30_000 });

// There is no server behind the pages here; code that loads late asks whether it answers.
beforeEach(() => void vi.stubGlobal('fetch', async () => new Response()));

// All files share one window: a clock that one test has stopped must go on for the next.
afterEach(() => void vi.useRealTimers());
