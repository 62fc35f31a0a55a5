import 'zone.js';

// A whole page takes its time on a busy machine.
vi.setConfig({ testTimeout: 30_000 });
