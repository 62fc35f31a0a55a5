import 'zone.js';

// A whole page takes its time on a busy machine.
vi.setConfig({ testTimeout: 30_000 });

// All files share one window: a clock that one test has stopped must go on for the next.
afterEach(() => void vi.useRealTimers());
