/*
 * Calls the print, file and schedule services by path in the workbench page, and plays sounds on a
 * mounted component. Answers and rejections come back through workbench.call; what they do not
 * tell, such as the list of printed jobs, is read from the page itself. The job test cuts the
 * network before it starts, and the sound test answers the requests itself and notes them.
 */
import type { SoundBox } from '../workbench/sound-box';
import { expect, test } from './workbench';

const service = (name: string) => `Runtime.pub.crossplatform.${name}.service`;

test.describe('in the desktop shell', () => {
  test.use({ shell: 'desktop' });

  test('a printer that is ready prints, and the others say why not', async ({ workbench, page }) => {
    const ask = (method: string, body?: object) => workbench.call(`${service('print')}:${method}`, body);
    expect(await ask('getPrinters')).toHaveLength(2);
    for (const [deviceName, availability] of [
      ['', { availability: true }],
      ['Packing bench', { availability: false, reason: 'media-empty' }],
      ['Canteen', { availability: false, reason: 'Not exist' }],
    ])
      expect(await ask('isPrinterAvailable', { deviceName })).toEqual(availability);

    await ask('print', { content: 'Delivery note' });
    await ask('printByCommand', { content: '^XA^XZ', deviceName: 'Dock office' });
    const options = { deviceName: 'Packing bench' };
    // The printer that answered media-empty above rejects here, and the list below shows no trace
    // of its job.
    await expect(ask('print', { content: 'Lost', options })).rejects.toThrow('Packing bench is out of paper');
    expect(await page.evaluate(() => window.desktopShell.printed.map(({ content }) => content))).toEqual([
      'Delivery note',
      '^XA^XZ',
    ]);
  });
});

test.describe('in the phone shell', () => {
  test.use({ shell: 'phone' });

  test('a file keeps its text, apart from the temporary one of the same name', async ({ workbench }) => {
    const ask = (method: string, body: object) => workbench.call(`${service('file')}:${method}`, body);
    await ask('writeFile', { fileName: 'count', str: '12 箱' });
    // With one store for both kinds, this would replace the text, and the append would give
    // "draft, 3 个".
    await ask('writeTempFile', { fileName: 'count', str: 'draft' });
    await ask('appendFile', { fileName: 'count', str: ', 3 个' });
    await ask('renameFile', { from: 'count', to: 'done' });
    expect(await ask('readFile', { fileName: 'done' })).toBe('12 箱, 3 个');
    expect(await ask('readTempFile', { fileName: 'count' })).toBe('draft');
  });
});

test('a job runs by the clock, also where a network gap has kept its parser away', async ({
  workbench,
  page,
  context,
}) => {
  await context.setOffline(true);
  // Listens before the job starts, or the failed request could be over before anyone waits for it.
  const isLost = page.waitForEvent('requestfailed');
  const runs = workbench.run(
    (bench, path) =>
      new Promise((ranTwice, failed) => {
        let runs = 0;
        const func = async () => ++runs === 2 && ranTwice(runs);
        bench.call(`${path}:startInterval`, { interval: 1, func }).catch(failed);
      }),
    service('schedule'),
  );
  await isLost;
  await context.setOffline(false);
  expect(await runs).toBe(2);
});

/** A wave file that hums for so many seconds. */
function hum(seconds: number): Buffer {
  const rate = 8000;
  // Silence is 128 in such a file, so these bytes swing 32 to either side, 2000 times a second at
  // 8000 samples.
  const samples = Buffer.alloc(rate * seconds, Buffer.from([96, 96, 160, 160]));
  const numbers = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer);
  // 36 bytes lie between the size and the samples: 8 of "WAVEfmt ", 20 of five numbers, 4 of
  // "data" and 4 of its length.
  return Buffer.concat([
    ...[Buffer.from('RIFF'), numbers(36 + samples.length), Buffer.from('WAVEfmt ')],
    // Uncompressed, one channel, one byte for each sample.
    numbers(16, 0x0001_0001, rate, rate, 0x0008_0001),
    ...[Buffer.from('data'), numbers(samples.length), samples],
  ]);
}

test('sounds play one at a time, and each is fetched once', async ({ workbench, page }) => {
  const files: Record<string, Buffer> = { long: hum(600), short: hum(0.2), broken: Buffer.from('No sound') };
  const fetched: string[] = [];
  await page.route('**/sounds/*', route => {
    fetched.push(route.request().url().split('/').pop()!);
    return route.fulfill({ body: files[fetched.at(-1)!] });
  });
  // A page may make a sound once it has been touched.
  await workbench.page.mouse.click(10, 10);
  const sound = await page.evaluateHandle(
    async () => (await window.workbench.mount<SoundBox>('SoundBox')).sound,
  );
  const play = (name: string) =>
    sound.evaluate((sound, name) => sound.playSound(name && `sounds/${name}`), name);
  const isPlaying = () => sound.evaluate(({ state }) => state === 0);

  expect([await play(''), await isPlaying()]).toEqual([false, false]);
  // The second stops the first, whose end must not count as its own.
  const firstEnded = await page.evaluateHandle(() => {
    const { start } = AudioBufferSourceNode.prototype;
    const ended = new Promise(ended => {
      AudioBufferSourceNode.prototype.start = function (...when) {
        // Waits one more turn, so that other listeners for the same end have run before the test
        // looks.
        this.addEventListener('ended', () => setTimeout(ended));
        start.apply(this, when);
      };
    });
    // Wrapped in an object, since evaluateHandle would wait for a bare promise, and no sound has
    // ended yet.
    return { ended };
  });
  expect([await play('long'), await play('long')]).toEqual([true, true]);
  await firstEnded.evaluate(({ ended }) => ended);
  await expect(play('broken')).rejects.toThrow();
  // A file that is no sound leaves the long one playing, which at 600 seconds does not end by
  // itself here.
  expect(await isPlaying()).toBe(true);

  await play('short');
  await expect.poll(isPlaying).toBe(false);
  expect(fetched).toEqual(['long', 'broken', 'short']);
});
