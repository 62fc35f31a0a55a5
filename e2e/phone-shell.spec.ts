import { expect, test } from './test';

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
