/*
 * Keeps one chart configuration, which inputs, settings, host events and server replies write
 * into, and draws it with a library that loads on first use. Most setters only change the
 * configuration and signal `changes`; after the view is there, these signals are gathered and lead
 * to one drawing at a time. Replies of the base class pass through the optional transformer and
 * then take the same way as data sets given by the host. The options dialog starts from a separate
 * restore point, and what it returns is drawn without being stored.
 */
import {
  Component,
  ElementRef,
  Input,
  NgZone,
  ViewContainerRef,
  inject,
  output,
  viewChild,
  type AfterViewInit,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Chart, ChartConfiguration, ChartEvent } from 'chart.js';
import { cloneDeep } from 'es-toolkit/object';
import { isEmptyObject } from 'es-toolkit/predicate';
import { Subject, auditTime, concatMap } from 'rxjs';
import { later } from '@core/events/timing';
import { FlowService } from '@core/flow/flow-service';
import { loadLate } from '@core/http/load-late';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageletEventType, PublisherEventType, type PublisherEvent } from '@core/records/events';
import { mergeInto } from '@core/records/merge';
import type { OpenValue } from '@core/records/open';
import { setAt } from '@core/records/paths';
import { takeOver } from '@core/records/take-over';
import { followHost, handOnConfiguration, type Publisher } from '../configuration';
import type { ChartConfig, ChartOptions, DataSet } from './chart-config';
import { doPreparation } from './chart-preparation';
import palettes from './palettes.json';
import { PullingPagelet } from './pulling-pagelet';

export const Themes = Object.keys(palettes).map(name => ({ name, value: name }));

/**
 * The imports from the chart library above are types only, so this call is what loads its code.
 */
const loadDrawing = () => import('./chart-drawing');

/** For each data set its points, or what changes in it. */
type DataSets = readonly (unknown[] | DataSet | null | undefined)[];

/** Draws one chart, from what it is given or from what it pulls. */
@RuntimeMixin
@Component({
  selector: 'work-chart',
  imports: [MatButton, TranslatePipe],
  templateUrl: './work-chart.html',
  styleUrl: './work-chart.scss',
})
export class WorkChartComponent extends PullingPagelet implements OnInit, AfterViewInit, OnDestroy {
  /**
   * Only sets a flag that `drawChart` reads, so calling it does not load the library.
   */
  static readonly doPreparation = doPreparation;

  @Input() pageletPublisher?: Publisher;
  @Input() pageletConfigurePublisher?: Publisher;
  /** Names the chart's entry in the settings file. */
  @Input() nodePath = '';
  /** The service that makes data sets of a reply. */
  @Input() transformer = '';
  /** The service that has the last word on every configuration before it shows. */
  @Input() onChartConfigSet = '';
  readonly chartInit = output<Chart>();
  readonly chartClick = output<ChartEvent>();

  chart?: Chart;
  /**
   * The setters write into this object in place and count on `data.datasets` being an array.
   */
  private config: ChartConfig = { data: { datasets: [] } };
  /** What the options dialog starts from. */
  private restorePoint: Pick<ChartConfig, 'type' | 'options'> = {};
  /**
   * Nobody listens before the view is ready; the first drawing, planned in `ngAfterViewInit`,
   * covers what was signalled until then.
   */
  private readonly changes = new Subject<void>();
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly viewContainer = inject(ViewContainerRef);
  private readonly flowService = inject(FlowService);
  private readonly zone = inject(NgZone);

  get chartConfig(): ChartConfig {
    return this.config;
  }

  /** A host may leave the data out. */
  set chartConfig(config: Partial<ChartConfig>) {
    // Filling in the missing data must not change the host's object, hence the new outer objects.
    // The copy is shallow: options and the data sets themselves are still those of the host.
    this.config = { ...config, data: { ...config.data, datasets: config.data?.datasets ?? [] } };
    this.changes.next();
  }

  @Input() set type(type: string) {
    this.chartConfig.type = this.restorePoint.type = type;
    this.changes.next();
  }

  get title(): string | undefined {
    return this.chartConfig.options?.title?.text;
  }

  /** Shows with the next drawing. */
  @Input() set title(title: string | undefined) {
    setAt(this.chartConfig, 'options.title.text', title);
  }

  get theme(): string | undefined {
    return this.chartConfig.options?.plugins?.colorschemes?.scheme;
  }

  @Input() set theme(theme: string | undefined) {
    setAt(this.chartConfig, 'options.plugins.colorschemes.scheme', theme);
    this.changes.next();
  }

  @Input() set options(options: ChartOptions | null | undefined) {
    if (!options) return;
    // Two copies, so that later writes to the chart's options, such as a theme, reach neither the
    // host's object nor the restore point.
    this.chartConfig.options = cloneDeep(options);
    this.restorePoint.options = cloneDeep(options);
    this.changes.next();
  }

  /** URI-encoded JSON; the options dialog goes on starting from the former options. */
  @Input() set optionsStr(text: string) {
    const options = this.parseJSON<ChartOptions>(text);
    if (!options || isEmptyObject(options)) return;
    this.chartConfig.options = options;
    this.changes.next();
  }

  /** URI-encoded JSON. */
  @Input() set chartDataStr(text: string) {
    mergeInto(this.chartConfig.data, this.parseJSON(text));
    this.changes.next();
  }

  @Input() set dataSets(given: DataSets | null | undefined) {
    const { datasets } = this.chartConfig.data;
    // Entries count by position. On an empty chart `[null, [1, 2]]` gives `[{}, { data: [1, 2]
    // }]`; on a filled one null leaves its data set as it is, and data sets beyond the list stay.
    // Labels and colours survive new points.
    given?.forEach((entry, index) => {
      const dataSet = (datasets[index] ??= {});
      if (entry) takeOver(dataSet, Array.isArray(entry) ? { data: entry } : entry);
    });
    this.changes.next();
  }

  @Input() set data(data: { datasets?: DataSets } | null | undefined) {
    // Only the data sets are taken. Null, or a reply without data sets, leaves the chart as it is.
    if (data?.datasets) this.dataSets = data.datasets;
  }

  override ngOnInit(): void {
    // Settings come first, so that they are part of the restore point. The replies need their
    // subscriber before the base class starts pulling, since they are not kept for latecomers.
    this.takeSettings();
    this.takeRestorePoint();
    this.replies
      .pipe(
        concatMap(reply => this.render(reply)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
    super.ngOnInit();
    handOnConfiguration(this, this.destroyRef);
    followHost(this, this.destroyRef);
    this.onHandle.emit({ type: PageletEventType.PAGELET_INITIALIZED, data: this });
  }

  ngAfterViewInit(): void {
    later(() => this.onChartConfigChange());
    this.changes
      .pipe(
        auditTime(this.appConfig.normalDuration),
        concatMap(() => this.onChartConfigChange()),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.chart?.destroy();
    // A drawing that is still waiting for something finds no chart afterwards and leaves off.
    this.chart = undefined;
  }

  /** Draws `chartConfig`, or for once the given configuration in its place. */
  async onChartConfigChange(given?: ChartConfig): Promise<void> {
    try {
      const { drawable, reconfigure } = await loadLate(loadDrawing);
      const chartConfig = drawable(this.clickable(given));
      // Does nothing when there is a chart already. There is still none afterwards if the pagelet
      // was destroyed while the library loaded.
      await this.createChart(chartConfig);
      if (!this.chart) return;
      reconfigure(this.chart, chartConfig);
      if (this.flowService.hasService(this.onChartConfigSet)) {
        const call = { owner: this, chart: this.chart, chartConfig };
        // Awaited before the update, so that what the service changes in the configuration is
        // drawn with it.
        await this.doInvocation(this.onChartConfigSet, call, { runInBackground: true });
      }
      this.zone.runOutsideAngular(() => this.chart?.update());
    } catch (failure) {
      void this.showError(failure);
    }
  }

  /** Only the first call creates one. */
  async createChart(config: ChartConfiguration): Promise<void> {
    const { drawChart } = await loadLate(loadDrawing);
    // Checked after the wait, because another call may have created the chart meanwhile. No
    // further wait follows, so two calls cannot both create one.
    if (this.chart || this.destroyRef.destroyed) return;
    // Its animations and listeners change nothing on the rest of the screen.
    this.chart = this.zone.runOutsideAngular(() => drawChart(this.canvas().nativeElement, config));
    this.chartInit.emit(this.chart);
  }

  restoreOptions(): Promise<void> {
    // An edited configuration from the dialog is never stored, so drawing the stored one brings
    // the former look back.
    return this.onChartConfigChange();
  }

  async selectTheme(button: EventTarget | null): Promise<void> {
    const theme = await this.pageletDialogs.showOptionPicker(button as Element, this.viewContainer, {
      title: this.translate('Color Theme'),
      options: [...Themes],
      pickedOption: this.theme,
      autoOpen: false,
    });
    if (theme) this.theme = theme;
  }

  /** The dialog leaves the data sets out, and the chart keeps them unless the operator writes others. */
  async showOptions(): Promise<void> {
    const { type, options } = cloneDeep(this.restorePoint);
    const chartConfig = { type, data: { labels: this.chartConfig.data.labels, datasets: [] }, options };
    const answer = await this.doInvocation<{ chartConfig?: Partial<ChartConfig> } | null>(
      'Runtime.pub.art.service:showPageletDialog',
      { title: 'Options', nodePath: 'ChartConfigContentForm', data: { chartConfig } },
    );
    const edited = answer?.chartConfig;
    if (!edited) return;
    // An empty list counts as none: the chart then keeps its own data sets.
    const { datasets } = edited.data?.datasets?.length ? edited.data : this.chartConfig.data;
    await this.onChartConfigChange({ ...edited, data: { ...edited.data, datasets } });
  }

  /** What comes along with a new configuration, such as its colours, is part of it. */
  override async handlePublisherEvent(events: PublisherEvent | PublisherEvent[]): Promise<void> {
    // The events have to be applied first: a new configuration followed by a theme gives a restore
    // point with both. A theme alone leaves the restore point as it was.
    await super.handlePublisherEvent(events);
    const isNew = [events]
      .flat()
      .some(({ type, data }) => type === PublisherEventType.INVOKE && data?.functionName === 'chartConfig');
    if (isNew) this.takeRestorePoint();
  }

  private takeSettings(): void {
    const { options, data, transformer } = this.appState.context.$pageletSettings?.[this.nodePath] ?? {};
    // An empty object in the settings must not wipe out options the host has given; options with
    // content replace them.
    if (!isEmptyObject(options)) this.options = options;
    mergeInto(this.chartConfig.data, data);
    this.transformer = transformer || this.transformer;
  }

  private takeRestorePoint(): void {
    this.restorePoint = { type: this.chartConfig.type, options: cloneDeep(this.chartConfig.options) };
  }

  private async render(reply: unknown): Promise<void> {
    const call = { data: reply, owner: this, chart: this.chart };
    // The clock must not block the page.
    const result: OpenValue = this.transformer
      ? await this.doInvocation(this.transformer, call, { runInBackground: true })
      : reply;
    if (Array.isArray(result)) this.dataSets = result;
    else this.data = result;
  }

  private clickable(given?: ChartConfig): ChartConfig {
    // The chart's listeners run outside Angular's zone; going back into it lets the host's view
    // follow a click.
    const onClick = (click: ChartEvent) => this.zone.run(() => this.chartClick.emit(click));
    // The chart's own options may bring another `onClick`, which then wins. For a given
    // configuration this one wins, and the chart reacts to clicks alone, not to hovering.
    if (!given) return { ...this.chartConfig, options: { onClick, ...this.chartConfig.options } };
    const data = { ...given.data, datasets: given.data?.datasets ?? [] };
    return { ...given, data, options: { ...given.options, events: ['click'], onClick } };
  }
}
