import type { TemplateRef } from '@angular/core';
import type { Observable, Subject } from 'rxjs';
import type { ConditionHolder } from '../holders/condition-holder';
import type { PublisherEvent } from '../records/events';
import type { FlowMessage } from '../records/flow-message';

/** What every dialog round a pagelet is opened with. */
export interface PageletHostData {
  title: string;
  /** Handed to the content. */
  body?: Record<string, unknown>;
  message?: FlowMessage;
  /** Belongs to the caller when the caller gave it. */
  pageletPublisher?: Subject<PublisherEvent>;
  /** Results go to the opener's handler, and only its success closes the dialog. */
  deferClose?: boolean;
}

export interface QuickFindDialogData extends PageletHostData {
  pageletTemplate?: TemplateRef<unknown> | null;
  pageletConfigurePublisher?: Observable<PublisherEvent | PublisherEvent[]> | null;
}

export interface PageletDialogData extends QuickFindDialogData {
  extraButtonsTemplate?: TemplateRef<unknown> | null;
  /** Who hears of the changes made in the dialog, once they are confirmed. */
  formerCorrelationId?: string;
}

/** Hands the results of an open dialog to a handler until one succeeds; settles when the dialog has closed. */
export type DeferredClose<R = unknown> = (handler: (result: R) => unknown) => Promise<void>;

export interface CodeEditorData {
  title: string;
  content?: string | null;
  /** The language, such as "json". */
  mode?: string;
  readonly?: boolean;
  theme?: string;
}

/** A text to show and the value that it stands for. */
export interface NamedValue<V = unknown> {
  name: string;
  value: V;
}

export interface RecordFieldDef {
  /** The caption, shown as it stands. */
  name: string;
  field: string;
  /** "string", "number", "boolean" or "object"; any other kind cannot be entered. */
  type: string;
  required?: boolean;
  enum?: readonly NamedValue[];
}

/** Describes a record that has no form of its own. */
export interface RecordDef {
  name?: string;
  desc?: string;
  fieldDefs?: readonly RecordFieldDef[];
}

/** A query, as far as picking one needs it. */
export interface PickableQuery {
  name: string;
  desc?: string;
  pointCut?: readonly unknown[];
  selected?: boolean;
}

export interface QueryPickerData<Q extends PickableQuery = PickableQuery> {
  /** The opener's own: the condition templates write into it. */
  holder?: ConditionHolder;
  queryList: readonly Q[];
  pickedQuery?: Q;
  conditionTemplate?: readonly TemplateRef<unknown>[];
  evaluationContext?: object;
}

export interface OptionPickerData<V = unknown> {
  /** Arrives translated. */
  title: string;
  options: readonly NamedValue<V>[];
  pickedOption?: V | null;
  autoOpen?: boolean;
}

/** A name, a record of names and values, or a list of both. */
export type AttributeList = string | Record<string, unknown> | readonly unknown[] | null | undefined;

export interface SearchOption<V = unknown> extends NamedValue<V> {
  attr?: AttributeList;
  /** Markup. */
  tooltip?: string;
}

export interface SelectionSearchData<V = unknown> {
  /** Arrives translated. */
  title: string;
  /** Answers what is typed with the options to show. */
  $options?: { apply(texts: Observable<string>): Observable<readonly SearchOption<V>[] | null | undefined> };
  settings?: { multiple?: boolean; enableSelectAll?: boolean };
}
