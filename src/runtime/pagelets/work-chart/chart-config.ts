/** The chart library's configuration, as far as the pagelet itself reads and writes it. */
export interface ChartConfig {
  type?: string;
  data: { labels?: unknown[]; datasets: DataSet[] };
  options?: ChartOptions;
}

export interface DataSet extends Record<string, unknown> {
  data?: unknown[];
}

export interface ChartOptions extends Record<string, unknown> {
  title?: { text?: string };
  plugins?: { colorschemes?: { scheme?: string }; [plugin: string]: unknown };
}
