import type { Chart, Plugin } from 'chart.js';
import palettes from './palettes.json';

const DEFAULT_SCHEME = 'brewer.Paired12';

/** Charts whose points each have a colour of their own. */
const bySlice = ['pie', 'doughnut', 'polarArea'];

function coloursOf(scheme: string): string[] {
  const colours: Record<string, string> = palettes;
  return colours[Object.hasOwn(colours, scheme) ? scheme : DEFAULT_SCHEME].split(' ').map(hex => `#${hex}`);
}

/** Gives the data sets that have no colours of their own those of the scheme, in turn. */
export const colourSchemes: Plugin = {
  id: 'colorschemes',
  beforeUpdate(chart: Chart, _args, { scheme = DEFAULT_SCHEME }) {
    const colours = coloursOf(scheme);
    const colourAt = (index: number) => colours[index % colours.length];
    chart.data.datasets.forEach((dataSet, index) => {
      const type = dataSet.type ?? (chart.config as { type: string }).type;
      if (bySlice.includes(type))
        dataSet.backgroundColor ??= (dataSet.data ?? []).map((_, at) => colourAt(at));
      else {
        // An area lets those behind it shine through.
        dataSet.backgroundColor ??= colourAt(index) + (type === 'bar' ? '' : '80');
        dataSet.borderColor ??= colourAt(index);
      }
    });
  },
};
