import { Directive, Input, inject } from '@angular/core';
import { isEqual } from 'es-toolkit/predicate';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import { FlowService } from '@core/flow/flow-service';
import { CrudOperation, PublisherEventType } from '@core/records/events';
import { FlowMessage } from '@core/records/flow-message';
import { LIST_EXTRA_BUTTONS } from '@core/records/keys';
import { NamedTemplates } from '@core/registry/named-templates';
import { configurationOf, type Publisher } from '../configuration';
import { ListItems } from '../list-items';
import { stop } from './list-rows';
import { ListSelection } from './list-selection';
import { unmark, type Row } from './row-selection';

const REFUSED = Symbol('refused');

/** The part of `work-list` that adds, removes and moves rows, and opens their menus and fields. */
@Directive()
export abstract class ListEditing extends ListSelection {
  @Input() pageletConfigurePublisher?: Publisher;
  @Input() readonly = false;
  /** The row whose menu is open. */
  rowWithPopup?: Row;
  private readonly items = new ListItems(this);
  private readonly flowService = inject(FlowService);
  private readonly pageletDialogs = inject(PageletDialogs);
  private readonly templates = inject(NamedTemplates);

  // Rows

  /** Before the one selected row, else at the end. A service that answers has taken the row itself. */
  async insertItem(row: Row): Promise<void> {
    if ((await this.tellService(CrudOperation.CREATE, { value: row })) != null) return;
    if (this.isLocal) {
      const { data, selectionList } = this;
      if (this.isDuplicate(row)) void this.showError('Duplicate record not allowed');
      else data.splice(selectionList.length === 1 ? data.indexOf(selectionList[0]) : data.length, 0, row);
    }
    this.doRefresh();
  }

  /** The rows stay until the server has let them go. */
  async removeListItem(event?: Event): Promise<void> {
    const rows = this.selectionList;
    if (!rows.length) return;
    stop(event);
    // The service finds them by identity, and knows no marks.
    rows.forEach(unmark);
    const answer = await this.tellService(CrudOperation.DELETE, { valueList: [...rows] });
    if (answer === REFUSED) return this.markSelection();
    this.clearSelection();
    if (this.isLocal) for (const at of this.placesOf(rows).reverse()) this.data.splice(at, 1);
    this.doRefresh();
  }

  async moveUpListItem(event?: Event): Promise<void> {
    stop(event);
    this.move(this.placesOf(this.selectionList), -1);
  }

  async moveDownListItem(event?: Event): Promise<void> {
    stop(event);
    this.move(this.placesOf(this.selectionList).reverse(), 1);
  }

  createListItem(templateName: string, event?: Event): Promise<void> {
    return this.items.create(templateName, this, event);
  }

  createListItemFromService(nodePath: string, event?: Event): Promise<void> {
    return this.items.createFromService(nodePath, this, event);
  }

  removeListItemFromService(nodePath: string, event?: Event): Promise<void> {
    return this.items.removeFromService(nodePath, this, event);
  }

  private placesOf(rows: readonly Row[]): number[] {
    return this.data.flatMap((row, at) => (rows.includes(row) ? [at] : []));
  }

  /** The foremost row goes first; one that has reached the end holds up those behind it. */
  private move(places: number[], way: 1 | -1): void {
    if (!this.isLocal || !places.length) return;
    const { data, selectionList } = this;
    for (const at of places) {
      if (!(at + way in data) || selectionList.includes(data[at + way])) continue;
      const upper = Math.min(at, at + way);
      // In one step: the view of a record would lose an entry that stood in it twice for a moment.
      data.splice(upper, 2, data[upper + 1], data[upper]);
    }
    this.doRefresh();
  }

  /** Only the unique columns that the new row has are compared. */
  private isDuplicate(row: Row): boolean {
    const unique = this.fields.filter(({ unique }) => unique).map(({ field }) => field);
    const compared = unique.filter(field => field in row);
    return (
      !!unique.length && this.data.some(other => compared.every(field => isEqual(other[field], row[field])))
    );
  }

  /** The answer of the `CRUD` service, if there is one. `doInvocation` would give no answer for a refusal, too. */
  private async tellService(operation: CrudOperation, rows: object): Promise<unknown> {
    const { CRUD } = this.settings;
    if (!CRUD) return undefined;
    const body = { ...CRUD.body, owner: this, operation, ...rows };
    try {
      return await this.flowService.doInvocation(CRUD.nodePath, new FlowMessage(), body);
    } catch (failure) {
      void this.showError(failure);
      return REFUSED;
    }
  }

  // Menus

  invokeOnService(nodePath: string, body?: object, event?: Event): Promise<void> {
    stop(event);
    return this.handlePublisherEvent({ type: PublisherEventType.SERVICE, data: { nodePath, body } });
  }

  onRowMenuPopup(event: Event, row: Row): void {
    stop(event);
    this.rowWithPopup = row;
  }

  closePopup(): void {
    this.rowWithPopup = undefined;
  }

  async handleMenuPopup(nodePath: string, body?: object, event?: Event): Promise<void> {
    stop(event);
    if (this.rowWithPopup) await this.handleBodyMenuPopup(nodePath, { row: this.rowWithPopup, ...body });
  }

  handleBodyMenuPopup(nodePath: string, body?: object, event?: Event): Promise<void> {
    const { pageletConfigurePublisher, watchCorrelationId: formerCorrelationId, readonly } = this;
    const call = { propertyPath: '', pageletConfigurePublisher, formerCorrelationId, readonly };
    return this.invokeOnService(nodePath, { ...call, ...body }, event);
  }

  /** The menu of the body leaves nothing to forget. */
  closeBodyPopup(): void {}

  /** Shows a field of a row in a dialog: in a stored list, or else in a stored form. */
  async showListField(
    title: string,
    propertyPath: string,
    listName?: string | null,
    formNodePath?: string | null,
    body?: object | null,
    editable?: boolean,
  ): Promise<void> {
    const name = listName || formNodePath;
    if (!name) return;
    const readonly = !editable || this.readonly;
    // In a list that is only read nothing changes that anybody could watch.
    const isWatched = !(listName && readonly);
    await this.pageletDialogs.openPageletDialog(
      title,
      null,
      null,
      isWatched ? configurationOf(this.pageletConfigurePublisher) : undefined,
      this.templates.getTemplate(name),
      listName && !readonly ? this.templates.getTemplate(LIST_EXTRA_BUTTONS) : null,
      this.message,
      isWatched ? { formNodePath, propertyPath, readonly, ...body } : { ...body, formNodePath, readonly },
      isWatched ? this.watchCorrelationId : undefined,
    );
  }
}
