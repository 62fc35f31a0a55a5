import { expect, test } from './workbench';

const art = 'Runtime.pub.art.service';

test('a question is answered with OK and with Cancel', async ({ workbench, page }) => {
  for (const [button, answer] of Object.entries({ OK: true, Cancel: false })) {
    const asked = workbench.call(`${art}:showBasicConfirm`, { title: 'Exit', text: 'Are you sure to exit' });
    await page.getByRole('button', { name: button }).click();
    expect(await asked).toBe(answer);
  }
});
