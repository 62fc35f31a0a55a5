import { Directive, Injector, contentChildren, inject, type TemplateRef } from '@angular/core';
import { pick, pickBy } from 'es-toolkit/object';
import { isEmptyObject } from 'es-toolkit/predicate';
import type { PointCutConditions } from '@core/conditions/condition-tree';
import { Conditions } from '@core/conditions/conditions';
import type { Selector } from '@core/conditions/selector-matcher';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import { readExpression } from '@core/expressions/expression-reader';
import { Expressions } from '@core/expressions/expressions';
import type { ConditionHolder } from '@core/holders/condition-holder';
import type { PageletInit } from '@core/pages/page-base';
import { PageletBase } from '@core/pages/pagelet-base';
import { NamedTemplates } from '@core/registry/named-templates';
import { ServiceRegistry } from '@core/registry/service-registry';
import type { DataService } from '@core/services/data-service';
import { AppState } from '@core/state/app-state';
import type { PointCut, QueryBody, QuickFindQuery } from './quick-find-options';
import { ReferenceName } from './reference-name';

/** A project's resources. */
interface ResourceService {
  getResource(message: unknown, params: unknown, name: string): DataService | null;
}

/** What a request takes from its query; empty entries are left out. */
export const bodyOfQuery = (query: QuickFindQuery): QueryBody =>
  pickBy(
    pick(query, ['nodePath', 'sql', 'countSql', 'aggregation', 'sort', 'projection']),
    value => Object.keys(value ?? {}).length > 0,
  );

/**
 * The model of a pagelet that asks the server, without a screen: its queries, the one point cut that the operator
 * fills in, and the conditions that come of that and of the presets.
 */
@Directive()
export abstract class QueryPagelet extends PageletBase {
  readonly appState = inject(AppState);
  private readonly conditionForms = inject(Conditions);
  private readonly expressions = inject(Expressions);
  private readonly namedTemplates = inject(NamedTemplates);
  protected readonly pageletDialogs = inject(PageletDialogs);
  private readonly resources = inject(Injector);
  private readonly innerTemplates = contentChildren(ReferenceName);

  queryList: QuickFindQuery[] = [];
  pickedQuery?: QuickFindQuery;
  pickedPointcut?: PointCut;
  /** What the inputs of the picked point cut are bound to. */
  holder = this.conditionForms.initHolder({ op: 'AND' });
  activeBody: QueryBody = {};
  /** The resources of the project whose data source is asked. */
  resourceService?: ResourceService;
  /** One entry for each point cut of each query. */
  pointcutTemplateList: { templatePath: string; template?: TemplateRef<unknown> }[] = [];
  private scope?: { context: object; body: object };

  get pickedQueryName(): string | undefined {
    return this.pickedQuery?.name;
  }

  get pointcutList(): PointCut[] {
    return this.pickedQuery?.pointCut ?? [];
  }

  get pickedPointcutName(): string | undefined {
    return this.pickedPointcut?.name;
  }

  get pickedPointcutTemplatePath(): string | undefined {
    return this.pickedPointcut?.templatePath;
  }

  /** The templates of the content that show all conditions of a query. */
  get conditionTemplate(): TemplateRef<unknown>[] {
    return this.templatesNamed('ConditionTemplate');
  }

  /** Keeps the body that stood at its first use. */
  get evaluationContext(): object {
    return (this.scope ??= { context: this.appState.context, body: this.body });
  }

  interpolate(text: string): string {
    return this.expressions.interpolate(text, this.evaluationContext);
  }

  /** Puts the defaults of the picked point cut in the place of what was typed. */
  initHolder(): void {
    if (this.pickedPointcut?.fields) this.holder = this.presetHolder(this.pickedPointcut);
  }

  /** The values of a point cut as they are now. */
  presetHolder(pointCut: PointCut): ConditionHolder {
    return this.preset(this.conditionForms.initHolder(pointCut), pointCut);
  }

  initValueMap(field: string, values: Record<string, unknown>): ConditionHolder['fieldValueMap'] {
    this.holder.initValueMap(field, values);
    return this.holder.fieldValueMap;
  }

  protected takeQueries(queryList: QuickFindQuery[] = []): void {
    this.queryList = queryList;
    if (!queryList.length) return;
    this.pickQuery(queryList[0]);
    this.pointcutTemplateList = queryList.flatMap(({ pointCut = [] }) =>
      pointCut.map(({ templatePath }) => ({ templatePath })),
    );
  }

  /** The query that is picked already keeps what was typed. */
  protected switchQuery(query: QuickFindQuery): void {
    if (query.name !== this.pickedQueryName) this.pickQuery(query);
  }

  /** Shows all queries with their conditions; false when the operator cancels. */
  protected async askForQuery(): Promise<boolean> {
    const { holder, queryList, pickedQuery, conditionTemplate, evaluationContext } = this;
    const query = await this.pageletDialogs.showQueryPicker({
      holder,
      queryList,
      pickedQuery,
      conditionTemplate,
      evaluationContext,
    });
    if (query) this.switchQuery(query);
    return !!query;
  }

  protected pickPointcut(pointCut: PointCut | undefined): void {
    this.pickedPointcut = pointCut;
    this.initHolder();
  }

  protected takeBody({ body, message }: PageletInit): void {
    this.body = { ...body };
    this.message = message;
    this.pageInfo = this.body['pageInfo'] ?? this.pageInfo;
    if (this.pickedPointcut) this.preset(this.holder, this.pickedPointcut);
  }

  /** Once, when the content stands: another user of the same query may take the names away at any time. */
  protected lookUpTemplates(): void {
    for (const entry of this.pointcutTemplateList)
      entry.template = this.namedTemplates.getTemplate(entry.templatePath);
  }

  protected templatesNamed(ending: string): TemplateRef<unknown>[] {
    return this.innerTemplates()
      .filter(({ referenceName }) => referenceName().endsWith(ending))
      .map(({ template }) => template);
  }

  /** `dataSource` is the node path of a project's resources, ":" and the name of one of them. */
  protected dataServiceOf(dataSource = ''): DataService | undefined {
    const [path, ...name] = dataSource.split(':');
    const token = ServiceRegistry.get(path);
    this.resourceService = token && this.resources.get(token);
    return this.resourceService?.getResource(this.message, this.body, name.join(':')) ?? undefined;
  }

  /** What a search asks of a relational database, by point cut. */
  protected pointCutConditions(): PointCutConditions {
    const conditionsOf = (presets: PointCut[]): PointCutConditions =>
      pickBy(
        Object.fromEntries(
          presets.map(preset => [
            preset.name,
            this.conditionForms.prepareCondition(this.presetHolder(preset).$value),
          ]),
        ),
        condition => !isEmptyObject(condition),
      ) as PointCutConditions;
    const conditions = conditionsOf(this.presets.filter(({ allowMerge }) => !allowMerge));

    const name = this.pickedPointcutName;
    if (name) {
      const parts = conditionsOf(this.presets.filter(({ allowMerge }) => allowMerge));
      const typed = this.conditionForms.prepareCondition(this.holder.$value);
      if (!isEmptyObject(typed)) parts[name] = typed;
      const all = Object.values(parts);
      if (all.length) conditions[name] ??= all.length > 1 ? this.conditionForms.allOf(all) : all[0];
    }
    return isEmptyObject(conditions) ? { DefaultPointCut: {} } : conditions;
  }

  /** What a search asks of a document database. */
  protected documentSelector(): Selector {
    const selectorOf = ({ $value }: ConditionHolder) => this.conditionForms.prepareQuickFindCondition($value);
    const typed = selectorOf(this.holder);
    const selectors = this.presets.map(preset => selectorOf(this.presetHolder(preset)));
    if (!selectors.length || !isEmptyObject(typed)) selectors.push(typed);
    return selectors.length > 1 ? { $and: selectors } : selectors[0];
  }

  private pickQuery(query: QuickFindQuery): void {
    this.pickedQuery = query;
    this.activeBody = bodyOfQuery(query);
    const editable = this.pointcutList.find(({ readonly }) => readonly === false);
    if (editable) this.pickPointcut(editable);
  }

  /** The read-only point cuts beside the picked one. */
  private get presets(): PointCut[] {
    return this.pointcutList.filter(
      ({ readonly, fields, templatePath }) =>
        readonly && fields && templatePath !== this.pickedPointcutTemplatePath,
    );
  }

  private preset(holder: ConditionHolder, { fields = [], values }: PointCut): ConditionHolder {
    const scope = { context: this.appState.context, body: this.body, _: this._ };
    for (const field of fields) {
      const value = values?.[field] ? readExpression(values[field])(scope) : undefined;
      if (value != null) holder[field] = value;
    }
    return holder;
  }
}
