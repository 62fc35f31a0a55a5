/*
 * Supplies the rows of list fields as observables and carries out the edits of their items. Each
 * field has one trigger, and whenever it fires the rows are read afresh from the holder that the
 * form has at that moment. Code that changes a field directly calls resetListData, which drops the
 * holder's view before it fires the trigger. Edits of items go through a wrapper that can switch
 * the change notices off while they run.
 */
import { DestroyRef, inject } from '@angular/core';
import { BehaviorSubject, map, type Observable } from 'rxjs';
import { later } from '@core/events/timing';
import type { ListView } from '@core/holders/list-view';
import { ListItems, type EditedList } from '../../list-items';
import type { FieldOwner } from './field-owner';

interface FieldList extends EditedList {
  moveUpListItem(event?: Event): unknown;
  moveDownListItem(event?: Event): unknown;
}

interface EditOptions {
  /** The edit raises no change notice. */
  disableWatch?: boolean;
}

/** Fields that a `work-list` inside the form shows and edits. */
export class ListFields {
  readonly #form: FieldOwner;
  readonly #items: ListItems;
  /**
   * The trigger carries no value; it only makes rows ask the holder again.
   */
  readonly #lists = new Map<string, { trigger: BehaviorSubject<void>; rows: Observable<ListView> }>();

  constructor(form: FieldOwner) {
    this.#form = form;
    this.#items = new ListItems(form);
    inject(DestroyRef).onDestroy(() => this.endListData());
  }

  // The rows for a list's `data`. A field keeps the kind of view that was first asked for.

  getOrInitArray(field: string): Observable<ListView> {
    // The view is a function and not a value, so the same observable goes on working after the
    // form has got a new holder.
    return this.#rowsOf(field, () => this.fieldGetOrInitArray(field));
  }

  getArrayLike(field: string): Observable<ListView> {
    return this.#rowsOf(field, () => this.fieldGetArrayLike(field));
  }

  getArrayOfObjectLike(field: string): Observable<ListView> {
    return this.#rowsOf(field, () => this.fieldGetArrayOfObjectLike(field));
  }

  fieldGetOrInitArray(field: string): ListView {
    return this.#form.holder.getOrInitArray(field);
  }

  fieldGetArrayLike(field: string): ListView {
    return this.#form.holder.getArrayLike(field);
  }

  fieldGetArrayOfObjectLike(field: string): ListView {
    return this.#form.holder.getArrayOfObjectLike(field);
  }

  /** For fields that were changed past their views; all lists when none are named. */
  resetListData(fields: readonly string[] = [...this.#lists.keys()]): void {
    // Pruning comes before the refresh, so that the rows are not read from a view of the old
    // array.
    for (const field of fields) this.#form.holder.pruneFieldTypeOfArray(field);
    this.refreshListData(fields);
  }

  refreshListData(fields: readonly string[] = [...this.#lists.keys()]): void {
    // The triggers are looked up when the delayed step runs, so a list that has ended by then is
    // passed over, as is a field that no list shows. The names themselves are fixed at the time of
    // the call.
    if (fields.length) later(() => fields.forEach(field => this.#lists.get(field)?.trigger.next()));
  }

  endListData(): void {
    // Subscribers are completed, and a later request for the same field starts a new trigger.
    for (const { trigger } of this.#lists.values()) trigger.complete();
    this.#lists.clear();
  }

  createListItem(
    templateName: string,
    list: EditedList,
    options?: EditOptions,
    event?: Event,
  ): Promise<void> {
    return this.#items.create(templateName, this.#editing(list, options), event);
  }

  createListItemFromService(
    nodePath: string,
    list: EditedList,
    options?: EditOptions,
    event?: Event,
  ): Promise<void> {
    // The edit goes through the wrapper, while the service gets the caller's own list.
    return this.#items.createFromService(nodePath, this.#editing(list, options), event, { list });
  }

  removeListItemFromService(
    nodePath: string,
    list: EditedList,
    options?: EditOptions,
    event?: Event,
  ): Promise<void> {
    return this.#items.removeFromService(nodePath, this.#editing(list, options), event, { list });
  }

  async removeListItem(list: EditedList, options?: EditOptions, event?: Event): Promise<void> {
    event?.stopPropagation();
    await this.#editing(list, options).removeListItem(event);
  }

  /**
   * Moves go straight to the list; there is no option to make them unwatched.
   */
  async moveUpListItem(list: FieldList, event?: Event): Promise<void> {
    event?.stopPropagation();
    await list.moveUpListItem(event);
  }

  async moveDownListItem(list: FieldList, event?: Event): Promise<void> {
    event?.stopPropagation();
    await list.moveDownListItem(event);
  }

  #rowsOf(field: string, view: () => ListView): Observable<ListView> {
    // The view function counts only at the first request. After getOrInitArray('serials'),
    // getArrayLike('serials') returns the rows of the former.
    if (!this.#lists.has(field)) {
      // A BehaviorSubject gives each new subscriber the current rows at once, without waiting for
      // a refresh.
      const trigger = new BehaviorSubject<void>(undefined);
      this.#lists.set(field, { trigger, rows: trigger.pipe(map(view)) });
    }
    return this.#lists.get(field)!.rows;
  }

  #editing(list: EditedList, options?: EditOptions): EditedList {
    if (!options?.disableWatch) return list;
    // The edit is awaited, so an asynchronous one stays unwatched to its end, and finally restores
    // the watching when it throws. The holder is taken once, because the form may have another one
    // by the time the edit is done.
    const unwatched = async (edit: () => unknown) => {
      const { holder } = this.#form;
      holder.disableWatch();
      try {
        await edit();
      } finally {
        holder.enableWatch();
      }
    };
    return {
      insertItem: row => unwatched(() => list.insertItem(row)),
      removeListItem: event => unwatched(() => list.removeListItem(event)),
    };
  }
}
