import { inject } from '@angular/core';
import { PageletDialogs } from '@core/dialogs/pagelet-dialogs';
import type { PageletBase } from '@core/pages/pagelet-base';
import { NamedTemplates } from '@core/registry/named-templates';
import { configurationOf, type Publisher } from './configuration';
import type { Row } from './work-list/row-selection';

/** The list or form whose button was pressed. */
export interface ListItemOwner extends Pick<PageletBase, 'message' | 'doInvocation' | 'showError'> {
  readonly pageletConfigurePublisher?: Publisher;
  readonly watchCorrelationId?: string;
}

/** The list that gains or loses rows. */
export interface EditedList {
  insertItem(row: Row): unknown;
  /** Removes the selected rows. */
  removeListItem(event?: Event): unknown;
}

/**
 * Asks the operator or a service which rows a list gains or loses. A list does so for itself, a form for the
 * list in one of its fields; `call` is what a service is told beside the `owner`.
 */
export class ListItems {
  private readonly dialogs = inject(PageletDialogs);
  private readonly templates = inject(NamedTemplates);

  constructor(private readonly owner: ListItemOwner) {}

  /** Inserts what the operator enters into the stored form of that name. */
  async create(templateName: string, list: EditedList, event?: Event): Promise<void> {
    const { owner } = this;
    await this.press(event, async () => {
      const row = await this.dialogs.openPageletDialog<Row | null>(
        'Create item',
        'PaddingComponentDialog',
        null,
        configurationOf(owner.pageletConfigurePublisher),
        this.templates.getTemplate(templateName),
        null,
        owner.message,
        null,
        owner.watchCorrelationId,
      );
      if (row != null) await list.insertItem(row);
    });
  }

  /** Inserts what the service answers. */
  async createFromService(nodePath: string, list: EditedList, event?: Event, call?: object): Promise<void> {
    await this.press(event, async () => {
      const row = await this.owner.doInvocation<Row | null>(nodePath, { owner: this.owner, ...call });
      if (row != null) await list.insertItem(row);
    });
  }

  /** Removes the selected rows if the service agrees. */
  async removeFromService(nodePath: string, list: EditedList, event?: Event, call?: object): Promise<void> {
    await this.press(event, async () => {
      if (await this.owner.doInvocation(nodePath, { owner: this.owner, ...call }))
        await list.removeListItem(event);
    });
  }

  private async press(event: Event | undefined, work: () => Promise<void>): Promise<void> {
    event?.stopPropagation();
    await work().catch(failure => void this.owner.showError(failure));
  }
}
