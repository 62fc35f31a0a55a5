/** What the start wants of the chart library, which itself loads with the first chart. */
export const chartPlugins = { hasColourSchemes: false };

/** From now on `options.plugins.colorschemes.scheme` colours every chart. */
export function doPreparation(): void {
  chartPlugins.hasColourSchemes = true;
}
