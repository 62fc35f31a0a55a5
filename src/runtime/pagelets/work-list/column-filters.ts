/*
 * Narrows the rows of a list by one filter per column and lets the operator change each in a
 * popover. When a popover closes, the values in its holder become selectors, stored with that
 * holder under the column's key. Filtering reads these stored selectors, so after a change the
 * caller has to pass its rows through again.
 */
import { Injectable, ViewContainerRef, inject } from '@angular/core';
import { Conditions } from '@core/conditions/conditions';
import { matches, type Selector } from '@core/conditions/selector-matcher';
import { Dialogs } from '@core/dialogs/dialogs';
import type { ConditionFieldKey, ConditionHolder } from '@core/holders/condition-holder';
import { Cursor } from '@core/input/cursor';
import { NamedTemplates } from '@core/registry/named-templates';
import type { Row } from './row-selection';

/** The filters in force on the columns of one list. They hold together, and over new rows too. */
@Injectable()
export class ColumnFilters {
  private readonly conditions = inject(Conditions);
  private readonly cursor = inject(Cursor);
  private readonly dialogs = inject(Dialogs);
  private readonly templates = inject(NamedTemplates);
  private readonly viewContainer = inject(ViewContainerRef);
  inForce = new Map<ConditionFieldKey, { holder: ConditionHolder; asked: Selector[] }>();

  has(key: ConditionFieldKey): boolean {
    return this.inForce.has(key);
  }

  keep(rows: Row[]): Row[] {
    // Two columns with one selector each give one $and of two; without a filter the same array
    // comes back, not a copy.
    const $and = [...this.inForce.values()].flatMap(({ asked }) => asked);
    return $and.length ? rows.filter(matches({ $and })) : rows;
  }

  /** Lets the operator set or clear one filter; true when that has changed it. */
  async ask(
    origin: HTMLElement,
    templateName: string,
    key: ConditionFieldKey,
    body: object,
  ): Promise<boolean> {
    const popoverTemplate = this.templates.getTemplate(templateName);
    if (!popoverTemplate) return false;
    // A holder in force is used again and keeps its value; a new one enters the map only once it
    // yields conditions.
    const holder = this.inForce.get(key)?.holder ?? this.conditions.initHolder({ op: 'AND', fields: [key] });
    // Read before the popover opens, because the popover receives this same holder.
    const before = holder[key];
    await this.dialogs.openFilterPopover(origin, this.viewContainer, { holder, popoverTemplate, body });
    this.cursor.moveTo(origin);
    const asked = this.conditions.prepareLocalQueryCondition(holder.$value).$and;
    if (asked) this.inForce.set(key, { holder, asked });
    else this.inForce.delete(key);
    return holder[key] !== before;
  }
}
