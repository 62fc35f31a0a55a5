import 'zone.js';

// A whole page takes its time on a busy machine.
vi.setConfig({ testTimeout: 30_000 });

// There is no server behind the pages here; code that loads late asks whether it answers.
beforeEach(() => void vi.stubGlobal('fetch', async () => new Response()));

// Nothing is drawn here, yet everything counts as visible, so that dialogs take the cursor and give it back.
Element.prototype.getClientRects = () => [{}] as unknown as DOMRectList;

// All files share one window: a clock that one test has stopped must go on for the next.
afterEach(() => {
  vi.useRealTimers();
  // Its page goes now. Whatever was told there counts as read, or it would wait for the next page.
  vi.spyOn(performance, 'now').mockReturnValue(Infinity);
});

// A test silences what it provokes. Any other warning fails it: nobody would see a new one among many.
beforeEach(() => {
  const complaints = [vi.spyOn(console, 'warn'), vi.spyOn(console, 'error')];
  onTestFinished(() => {
    // Nor may the next test meet what this one has put in the place of something, be it the clock.
    vi.restoreAllMocks();
    for (const complaint of complaints) expect(complaint).not.toHaveBeenCalled();
  });
});
