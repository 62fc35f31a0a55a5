/*
 * Drives the mounted `Chart` through its dialogs, its host and its services, and judges it by what
 * is painted. `pointsIn` counts the canvas pixels of one exact colour and `shows` repeats that
 * count until enough are there, so a colour stands for the theme, the options, the service or the
 * query that won. Services are registered before the chart is told to use them.
 */
import type { Page } from '@playwright/test';
import type { WorkChartComponent } from '../src/runtime/pagelets/work-chart/work-chart';
import { expect, test } from './workbench';

/**
 * Three labels, to go with the three values of the data set in the first test. The chart takes the
 * JSON percent-encoded, as one string.
 */
const chartDataStr = encodeURIComponent(JSON.stringify({ labels: ['Mon', 'Tue', 'Wed'] }));

/** How many points of the chart have this colour. */
const pointsIn = (page: Page, colour: string) =>
  page.locator('canvas').evaluate((canvas: HTMLCanvasElement, colour) => {
    // Four bytes a pixel: red, green, blue, alpha.
    const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
    // `#4e79a7` becomes 0x4e79a7, the same number that the loop puts together from 0x4e, 0x79 and
    // 0xa7. It takes all six digits; a short form such as `#fff` would be 0x000fff.
    const wanted = parseInt(colour.slice(1), 16);
    let count = 0;
    // Alpha is skipped, and a blended shade at an edge does not count, since the match is exact.
    for (let at = 0; at < data.length; at += 4)
      if (((data[at] << 16) | (data[at + 1] << 8) | data[at + 2]) === wanted) count++;
    return count;
  }, colour);

/**
 * Polled, as the canvas may be painted later than the step before it ends. The threshold keeps a
 * few stray points from passing for a bar or a slice.
 */
const shows = (page: Page, colour: string) => expect.poll(() => pointsIn(page, colour)).toBeGreaterThan(5000);

test('the chart draws in its theme, and anew with another or with edited options', async ({
  workbench,
  page,
}) => {
  const dataSets = [{ label: 'Cases', data: [12, 30, 21] }];
  await workbench.mount('Chart', {
    type: 'bar',
    title: 'Picks',
    theme: 'tableau.Tableau10',
    chartDataStr,
    dataSets,
  });
  await shows(page, '#4e79a7');
  await page.locator('canvas').click();
  await expect
    .poll(() => workbench.run(({ emitted }) => emitted.map(({ output }) => output)))
    .toContain('chartClick');

  await workbench.press('Color Theme');
  await page.getByRole('combobox').click();
  await page.getByRole('option', { name: 'brewer.SetOne9' }).click();
  await workbench.press('OK');
  await shows(page, '#e41a1c');

  await workbench.press('Options');
  const shown = page.locator('chart-config-form .cm-content');
  await expect(shown).toContainText('"type": "bar"');
  await workbench.press('Edit code');
  const editor = page.locator('code-editor-dialog .cm-content');
  // `fill` replaces the whole text, so the present one is read first and put back with its type
  // changed.
  await editor.fill((await editor.innerText()).replace('"bar"', '"pie"'));
  await workbench.press('OK');
  // Both dialogs are left with "OK". The inner one has to be gone before the next press, which is
  // meant for the options.
  await expect(editor).toHaveCount(0);
  await expect(shown).toContainText('"type": "pie"');
  await workbench.press('OK');
  // Each slice has a colour of its own, from the theme that the options began with.
  await shows(page, '#f28e2b');

  await workbench.press('Reset');
  await shows(page, '#e41a1c');
  // Counted once, which is enough after the wait for the new drawing. Reset drops the edited pie
  // but keeps the theme picked before it.
  expect(await pointsIn(page, '#f28e2b')).toBe(0);
});

test('a host sets what the chart shows, and a service has the last word', async ({ workbench, page }) => {
  const chart = await page.evaluateHandle(() => window.workbench.mount<WorkChartComponent>('Chart'));
  // `evaluate` hands over a single argument, so name and value travel as a pair.
  const tell = (name: string, value: unknown) =>
    chart.evaluate((chart, [name, value]) => chart.invokeOnPageletComponent(name, value), [
      name,
      value,
    ] as const);
  await tell('chartConfig', {
    type: 'bar',
    data: { labels: ['Mon'], datasets: [{ data: [12] }] },
    options: { plugins: { colorschemes: { scheme: 'brewer.SetOne9' } } },
  });
  await shows(page, '#e41a1c');
  // These options name another scheme than the configuration set before, and win over it.
  await tell('optionsStr', encodeURIComponent('{"plugins":{"colorschemes":{"scheme":"tableau.Tableau10"}}}'));
  await shows(page, '#4e79a7');

  await workbench.run(({ addService }) =>
    addService('Test.service', {
      // Changes the data set in place; its colour then stands against the one from the scheme.
      paint: (_: unknown, { chartConfig }: WorkChartComponent) =>
        Object.assign(chartConfig.data.datasets[0], { backgroundColor: '#123456' }),
    }),
  );
  await tell('onChartConfigSet', 'Test.service:paint');
  await tell('type', 'pie');
  await shows(page, '#123456');
});

test('the chart pulls the query that the operator picks', async ({ workbench, page }) => {
  await workbench.run(({ addService }) => {
    // Answers with the SQL as the colour, so the canvas tells which query was run: "Finished"
    // paints `#654321`.
    const doQuickFind = async (_message: unknown, _params: unknown, { sql }: { sql: string }) => [
      { data: [12], backgroundColor: sql },
    ];
    addService('Test.resource', { getResource: () => ({ doQuickFind }) });
  });
  const queryList = [
    { name: 'Open', sql: '#123456' },
    { name: 'Finished', sql: '#654321' },
  ];
  const pullOptionsStr = encodeURIComponent(JSON.stringify({ dataSource: 'Test.resource:WMS', queryList }));
  await workbench.mount('Chart', { chartDataStr, pullOptionsStr });
  await workbench.press('Search');
  // A cancelled choice must leave the search ready to be opened again.
  await workbench.press('Cancel');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await workbench.press('Search');
  await page.getByText('Finished').click();
  await workbench.press('OK');
  await shows(page, '#654321');
});
