import type { CDPSession, Page } from '@playwright/test';

const NAMED: Record<string, object> = {
  '\r': { key: 'Enter', windowsVirtualKeyCode: 13 },
  ' ': { key: ' ', windowsVirtualKeyCode: 32 },
  '\t': { key: 'Tab', windowsVirtualKeyCode: 9 },
};

/** Types as a scanner does, which waits for nobody. Each key bears the time of its press, however late it arrives. */
export async function strike(device: CDPSession, text: string, start: number, msPerKey = 0): Promise<void> {
  const sent = [];
  for (const [index, sign] of [...text].entries()) {
    const at = start + index * msPerKey;
    if (at > Date.now()) await new Promise(resolve => setTimeout(resolve, at - Date.now()));
    const press = NAMED[sign] ?? { key: sign };
    for (const event of [{ type: 'keyDown', text: sign }, { type: 'keyUp' }] as const)
      sent.push(device.send('Input.dispatchKeyEvent', { ...event, ...press, timestamp: at / 1000 }));
  }
  await Promise.all(sent);
}

/** Reads one label, or several right behind each other. */
export async function scan(page: Page, text: string): Promise<void> {
  const device = await page.context().newCDPSession(page);
  await strike(device, text, Date.now(), 2);
  await device.detach();
}
