import { Chart, Colors, registerables, type ChartConfiguration } from 'chart.js';
import { cloneDeep } from 'es-toolkit/object';
import type { ChartConfig } from './chart-config';
import { chartPlugins } from './chart-preparation';
import { colourSchemes } from './colour-schemes';

// All that knows the chart library. Import this file on first use only.
Chart.register(...registerables);

/** The library writes into what it is given, so it draws a copy. */
export function drawable(config: ChartConfig): ChartConfiguration {
  const { type = 'bar', data, options: { title, plugins, ...options } = {} } = cloneDeep(config);
  return {
    type,
    data,
    options: {
      maintainAspectRatio: false,
      ...options,
      plugins: { title: { display: !!title?.text, ...title }, ...plugins },
    },
  } as ChartConfiguration;
}

export function drawChart(canvas: HTMLCanvasElement, config: ChartConfiguration): Chart {
  if (chartPlugins.hasColourSchemes) {
    Chart.unregister(Colors);
    Chart.register(colourSchemes);
  }
  const { color, fontFamily } = getComputedStyle(canvas);
  Chart.defaults.color = color;
  Object.assign(Chart.defaults.font, { family: fontFamily, size: 13, weight: 600 });
  return new Chart(canvas, config);
}

/** Shows with the next update. */
export function reconfigure(chart: Chart, { type, data, options }: ChartConfiguration): void {
  Object.assign(chart.config, { type, data, options });
}
