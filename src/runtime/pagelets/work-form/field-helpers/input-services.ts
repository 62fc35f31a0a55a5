/*
 * Asks a service for the value of a field and waits for the reply under a correlation id. An
 * invocation first registers a listener and then calls the service; the reply is written to the
 * holder, redrawn and put into the entry's input. The map of waiting ids holds one closing
 * function per id, and a reply, a stop, a failed call and the destruction of the form all end the
 * waiting through it. With disableWatch the form stays unwatched for exactly that time.
 */
import { ChangeDetectorRef, DestroyRef, inject } from '@angular/core';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { FlowService } from '@core/flow/flow-service';
import { FlowMessage } from '@core/records/flow-message';
import type { OpenRecord } from '@core/records/open';
import { isSuccess, type ResponseMessage } from '@core/records/reply';
import { EntryChain } from '../../entry/entry-chain';
import type { FieldOwner } from './field-owner';
import type { ListFields } from './list-fields';

/** All further options go to the service; for a text entry each names properties of its element. */
interface InputOptions extends Record<string, unknown> {
  /** Nothing raises a change notice until the value has come. */
  disableWatch?: boolean;
  /**
   * Sent beside the options as it is, and never looked up on the element.
   */
  inputParams?: object;
}

/**
 * Turns lists of property names into their values. With a maxLength of 8, { input: ['maxLength',
 * 'none'] } becomes { input: { maxLength: 8 } }: absent and null values drop out, and an option
 * that is no array becomes an empty record.
 */
function readFrom(input: OpenRecord, options: Record<string, unknown>): Record<string, unknown> {
  const propertiesOf = (names: unknown) =>
    (Array.isArray(names) ? names : []).map(name => [name, input[name]]).filter(([, value]) => value != null);
  return Object.fromEntries(
    Object.entries(options).map(([key, names]) => [key, Object.fromEntries(propertiesOf(names))]),
  );
}

/** Fields whose value a service delivers later, under a correlation id. An entry is named by its field or its place: "entry_0". */
export class InputServices {
  readonly #form: FieldOwner;
  readonly #lists: ListFields;
  readonly #chain = inject(EntryChain);
  readonly #flows = inject(FlowService);
  readonly #receiver = inject(AppMessageReceiver);
  readonly #view = inject(ChangeDetectorRef);
  /** What ends the waiting, by correlation id. */
  readonly #waiting = new Map<string, () => void>();

  constructor(form: FieldOwner, lists: ListFields) {
    this.#form = form;
    this.#lists = lists;
    // Ending each wait also gives back the watching that it had switched off.
    inject(DestroyRef).onDestroy(() => this.#waiting.forEach(end => end()));
  }

  /**
   * A resetFlag among the options is dropped, so a service sees that flag only from
   * resetInputService.
   */
  async invokeInputService(
    field: string,
    entryName: string,
    nodePath: string,
    correlationId: string,
    { disableWatch, resetFlag: _, inputParams = {}, ...others }: InputOptions = {},
  ): Promise<void> {
    if (!nodePath) return;
    const owner = this.#form;
    const input = this.#inputOf(entryName);
    const options = input ? readFrom(input, others) : others;
    // The listener stands before the call, so a reply that comes while the call still runs is not
    // lost. A second call under an id that is still awaited asks the service again but adds no
    // listener; a second disableWatch would have no enableWatch to match it.
    if (!this.#waiting.has(correlationId)) this.#await(field, entryName, correlationId, disableWatch);
    try {
      const call = { owner, correlationId, options, inputParams, value: owner.holder[field] };
      await this.#flows.doInvocation(nodePath, new FlowMessage(), call);
    } catch (failure) {
      // No value will come, and the form must not stay mute for good.
      this.stopInputService(correlationId);
      void owner.showError(failure);
    }
  }

  /** Only the first reply counts. */
  async onInputComplete(
    field: string,
    entryName: string,
    { code, data }: ResponseMessage,
    correlationId: string,
    completesEntry = true,
  ): Promise<0> {
    // A refusal or a success without data ends the waiting and leaves the field as it was.
    const hasValue = isSuccess(code) && data != null;
    // The value is written before the waiting ends, because stopping switches the watching on
    // again and the write would then raise a change notice.
    if (hasValue) this.#give(field, data);
    this.stopInputService(correlationId);
    if (!hasValue) return 0;
    this.#view.detectChanges();
    // `ngModel` writes its value a moment later, and a record as "[object Object]".
    await Promise.resolve();
    const input = this.#inputOf(entryName);
    if (input) input.value = typeof data === 'object' ? JSON.stringify(data) : String(data);
    // The listener passes false here, so a value that arrives by message does not complete its
    // entry; a direct caller gets that by default.
    if (completesEntry) this.#entryOf(entryName)?.onEntryComplete();
    return 0;
  }

  async resetInputService(
    field: string,
    entryName: string,
    nodePath: string,
    correlationId: string,
  ): Promise<void> {
    const owner = this.#form;
    // Read before the field is emptied, since the service is told which value was taken back.
    const value = owner.holder[field];
    const input = this.#inputOf(entryName);
    if (input) input.value = '';
    this.#give(field, null);
    if (nodePath)
      await owner.doInvocation(nodePath, { owner, correlationId, options: { resetFlag: true }, value });
  }

  stopInputService(correlationId: string): void {
    // An unknown or already ended id does nothing, so stopping twice is harmless.
    this.#waiting.get(correlationId)?.();
    this.#waiting.delete(correlationId);
  }

  #give(field: string, value: unknown): void {
    this.#form.holder[field] = value;
    // The field was set past its list view, so a list that shows it has to be rebuilt.
    this.#lists.resetListData([field]);
  }

  #await(field: string, entryName: string, correlationId: string, isUnwatched?: boolean): void {
    // Kept for the closing function: the form gets another holder with every body, and enableWatch
    // must reach the one that was disabled.
    const { holder } = this.#form;
    if (isUnwatched) holder.disableWatch();
    const stopListening = this.#receiver.addCorrelationListener(
      correlationId,
      ({ response }) => this.onInputComplete(field, entryName, response, correlationId, false),
      this,
    );
    this.#waiting.set(correlationId, () => {
      stopListening();
      if (isUnwatched) holder.enableWatch();
    });
  }

  #entryOf(entryName: string) {
    return this.#chain.entries.find(({ field }, at) => entryName === field || entryName === `entry_${at}`);
  }

  /**
   * An entry that is drawn by another kind of element counts as having no input: its options then
   * go to the service unread, and no text is written to it.
   */
  #inputOf(entryName: string): HTMLInputElement | undefined {
    const element = this.#entryOf(entryName)?.element;
    return element instanceof HTMLInputElement ? element : undefined;
  }
}
