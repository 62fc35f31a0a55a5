import { Operator } from './operator';
import { expect, test } from './test';

test('the screen makes way for the keyboard as far as the field needs it', async ({ page }) => {
  await page.goto('/?shell=phone');
  await new Operator(page).isAt('loginName');
  const field = page.locator('[name=loginName]');
  const report = async (event: string, height?: number) => {
    await page.evaluate(([event, height]) => window.phoneShell!.report(event, height), [
      event,
      height,
    ] as const);
    await page.evaluate(async () => {
      await new Promise(heard => setTimeout(heard, 50));
      await Promise.all(document.body.getAnimations().map(({ finished }) => finished));
    });
    return Math.round((await field.boundingBox())!.y);
  };
  const top = Math.round((await field.boundingBox())!.y);
  const room = page.viewportSize()!.height - top - 60;

  expect(await report('Keyboard_Shown', room - 20)).toBe(top);
  expect(await report('Keyboard_Shown', room + 30)).toBe(top - 30);
  expect(await report('Keyboard_Shown', room + 80)).toBe(top - 80);
  expect(await report('Keyboard_Hidden')).toBe(top);
  await expect(field).not.toBeFocused();
});

test('labels come out beside the hand-held, and its back key reaches the terminal', async ({ page }) => {
  await page.goto('/phone/');
  const terminal = (await (await page.locator('iframe').elementHandle())!.contentFrame())!;
  await terminal.waitForFunction(() => 'phoneShell' in window);

  const labels = [
    '^XA^CF0,40^FO155,250^FH^FDA_5E1_E7_AE_B1^FS^XZ',
    '^XA^FO10,450^BY2,3,100^BC^FDLPN1001^FS^XZ',
  ];
  const print = () =>
    terminal.evaluate(
      texts =>
        new Promise(printed => {
          const { exec } = (window as unknown as { cordova: { exec(...call: unknown[]): void } }).cordova;
          exec(printed, printed, 'BaseNativeBridge', 'ZebraBluetoothPrinterService_Async_Print_Array', [
            texts,
            'UTF-8',
            5000,
          ]);
        }),
      JSON.stringify(labels),
    );
  // The shell refuses until it is ready.
  await expect.poll(print).toMatchObject({ code: 0 });
  await expect(page.locator('li')).toHaveText(['A^1箱', 'LPN1001']);

  const pressed = terminal.evaluate(
    () => new Promise(onMessage => Object.assign(window, { messageReceiver: { onMessage } })),
  );
  await page.getByRole('button', { name: 'Back' }).click();
  expect(await pressed).toBe('Navigate_Back');
});
