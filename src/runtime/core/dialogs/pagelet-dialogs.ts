import { Injectable, inject, type Type, type ViewContainerRef } from '@angular/core';
import type { MatDialogConfig } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { loadLate } from '../http/load-late';
import { NamedTemplates } from '../registry/named-templates';
import { AppConfig } from '../state/app-config';
import { DIALOG_COMPONENTS, rareDialogs, type RareDialog } from './dialog-components';
import type {
  DeferredClose,
  OptionPickerData,
  PageletDialogData,
  PickableQuery,
  QueryPickerData,
  QuickFindDialogData,
  RecordDef,
  SelectionSearchData,
} from './dialog-data';
import { Dialogs, classList, type Classes } from './dialogs';
import type { PopoverPositions } from './popover';

/** A pagelet is laid out for the whole width of a hand-held, and the cursor starts in its first entry. */
const WIDE: MatDialogConfig = {
  maxWidth: '100vw',
  autoFocus: '[form-entry]:not(:disabled), [cdkFocusInitial]',
};

/** Opens the dialogs round pagelets, and those that pagelets open. Each loads when it is first used. */
@Injectable({ providedIn: 'root' })
export class PageletDialogs {
  readonly #dialogs = inject(Dialogs);
  readonly #config = inject(AppConfig);
  readonly #translator = inject(TranslateService);
  readonly #templates = inject(NamedTemplates);
  readonly #components = inject(DIALOG_COMPONENTS, { optional: true });

  /** Gives the result of the pagelet, or null for Cancel; with `deferClose` a `DeferredClose`, once it is open. */
  openPageletDialog<R = unknown>(
    title: string,
    panelClass: Classes,
    pageletPublisher: PageletDialogData['pageletPublisher'] | null,
    pageletConfigurePublisher: PageletDialogData['pageletConfigurePublisher'],
    pageletTemplate: PageletDialogData['pageletTemplate'],
    extraButtonsTemplate?: PageletDialogData['extraButtonsTemplate'],
    message?: PageletDialogData['message'],
    body?: object | null,
    formerCorrelationId?: string,
    deferClose?: boolean,
  ): Promise<R> {
    return this.#host('PageletComponentDialog', panelClass, {
      title,
      pageletPublisher: pageletPublisher ?? undefined,
      pageletConfigurePublisher,
      pageletTemplate,
      extraButtonsTemplate,
      message,
      body: (body ?? {}) as Record<string, unknown>,
      formerCorrelationId,
      deferClose,
    });
  }

  /** Gives the event with which the content has ended; for Cancel one with an empty list. */
  openQuickFindDialog<R = unknown>(
    title: string,
    panelClass: Classes,
    pageletConfigurePublisher: QuickFindDialogData['pageletConfigurePublisher'],
    pageletTemplate: QuickFindDialogData['pageletTemplate'],
    message?: QuickFindDialogData['message'],
    body?: object | null,
    deferClose?: boolean,
  ): Promise<R> {
    return this.#host('QuickFindComponentDialog', panelClass, {
      title,
      pageletConfigurePublisher,
      pageletTemplate,
      message,
      body: (body ?? {}) as Record<string, unknown>,
      deferClose,
    });
  }

  /** Gives the edited text, or null. */
  showCodeEditor(
    title: string,
    content: string | null | undefined,
    mode?: string,
    readonly?: boolean,
    theme?: string,
  ): Promise<string | null> {
    const data = { title: this.#textOf(title), content, mode, readonly, theme };
    return this.#ask('CodeEditorDialog', data, { ...WIDE, panelClass: 'codeEditorModalDialog' });
  }

  /** Gives the record; for Cancel null, or false where it has required fields. */
  showDynamicForm<R = unknown>(title: string, recordDef: RecordDef): Promise<R | false | null> {
    return this.#ask('DynamicFormComponentDialog', { title: this.#textOf(title), recordDef }, WIDE);
  }

  /** Gives the selected rows, or false for Cancel. `extra` holds the rows as `data`, or a `queryHandler`. */
  showDynamicList<R = unknown>(title: string, options: object, extra?: object): Promise<R[] | false> {
    return this.#ask('DynamicListComponentDialog', { title: this.#textOf(title), options, ...extra }, WIDE);
  }

  /** Shows all queries of a quick find or chart with their conditions; gives the picked one, or false. */
  showQueryPicker<Q extends PickableQuery>(data: QueryPickerData<Q>): Promise<Q | false | undefined> {
    const panelClass = classList(this.#config.modalDialogConfig.panelClass, 'dark');
    // Its entries are folded away at first, and could not take the cursor.
    return this.#ask(
      'QuickFindQueryDialog',
      { ...data, title: 'Available queries' },
      { ...WIDE, panelClass, autoFocus: 'first-tabbable' },
    );
  }

  /** Gives the picked value, or null. */
  async showOptionPicker<V>(
    origin: Element | null | undefined,
    viewContainer: ViewContainerRef | null | undefined,
    data: OptionPickerData<V>,
  ): Promise<V | null | undefined> {
    const picker = await this.#loadOrTell('SelectionInputOverlay');
    return picker && this.#dialogs.openCommonInputPopover(picker, null, origin, viewContainer, data);
  }

  /** Gives the chosen value, the list of them for a multiple choice, or null. */
  async showSelectionSearch<V>(
    origin: Element | null | undefined,
    viewContainer: ViewContainerRef | null | undefined,
    data: SelectionSearchData<V>,
    positions?: PopoverPositions,
  ): Promise<V | V[] | null | undefined> {
    const search = await this.#loadOrTell('SelectionSearchInputOverlay');
    const panelClass = 'flexiblePopoverOverlay';
    return (
      search &&
      this.#dialogs.openCommonInputPopover(search, panelClass, origin, viewContainer, data, positions)
    );
  }

  /** As `resolveComponent`; the camera enters its name only when it is loaded here. */
  async loadComponent(id: string): Promise<Type<unknown>> {
    const widget = rareDialogs.find(name => name === id);
    if (widget && !this.#templates.getComponent(id)) await this.#load(widget);
    return this.#templates.resolveComponent(id);
  }

  async #host<R>(name: RareDialog, classes: Classes, data: PageletDialogData): Promise<R> {
    const config = { ...WIDE, panelClass: classList(classes, this.#config.modalDialogConfig.panelClass) };
    if (!data.deferClose) return this.#ask(name, data, config);
    const { opened } = await this.#dialogs.openModal(this.#load(name), data, config);
    const host = opened.componentInstance as { handleEvent: DeferredClose };
    await firstValueFrom(opened.afterOpened(), { defaultValue: undefined });
    return host.handleEvent.bind(host) as R;
  }

  async #ask<R>(name: RareDialog, data: object, config?: MatDialogConfig): Promise<R> {
    return (await this.#dialogs.openModal<R>(this.#load(name), data, config)).answer;
  }

  /** A popover that does not load has chosen nothing, and its callers would be silent about it. */
  #loadOrTell(name: RareDialog): Promise<Type<unknown> | undefined> {
    return this.#load(name).catch((failure): undefined => void this.#dialogs.showError(failure));
  }

  /** The page waits meanwhile, so that a second tap opens no second dialog. */
  #load(name: RareDialog): Promise<Type<unknown>> {
    return this.#dialogs.showLoading(() => loadLate(this.#components![name]), this);
  }

  #textOf(key: string): string {
    return key ? this.#translator.instant(key) : '';
  }
}
