import type { Injector, Type } from '@angular/core';
import { NEVER, type Observable } from 'rxjs';
import type { Logger } from '../logger';
import { mixinHelpers } from '../records/collection';
import type { OpenValue } from '../records/open';
import type { Selected, SelectionOption, SelectionSettings } from '../records/selection';

export interface InvocationOptions {
  /** No loading overlay: the operator goes on working. */
  runInBackground?: boolean;
  /** With a correlation id in the body, the call runs beside the progress spinner. */
  progressOptions?: { maxWaitTimeout?: number };
}

/** What a dialog gives that nobody has opened. */
const UNANSWERED = 0 as never;

/**
 * The helper API of every page, pagelet and dialog. By itself each member does nothing; the class marker
 * `RuntimeMixin` puts the working members on a class.
 */
export class HelperBase {
  /** Record and date helpers for templates. */
  readonly _ = mixinHelpers();

  get logger(): Logger | undefined {
    return undefined;
  }

  uuid(): string {
    return '';
  }

  parseJSON<T>(_text: string): T | null {
    return null;
  }

  translate(_key: string, _params?: object): string {
    return '';
  }

  navigateBack(): void {}

  exitFlow(): void {}

  /** Calls a service; a failure is shown as an error toast and gives no result. */
  async doInvocation<T = OpenValue>(
    _nodePath: string,
    _body?: object,
    _options?: InvocationOptions,
  ): Promise<T | undefined> {
    return undefined;
  }

  loadWithService<T = unknown>(
    _cacheKey: string,
    _nodePath: string,
    _body?: object,
  ): Observable<T> | undefined {
    return undefined;
  }

  toggleExclusive(_target: Element | Event, _className: string): void {}

  toggleSelect(_element?: Element | null, _force?: boolean): boolean {
    return false;
  }

  toggleClass(_element: Element | null | undefined, _className: string, _force?: boolean): boolean {
    return false;
  }

  async confirmExit(): Promise<boolean> {
    return UNANSWERED;
  }

  async openPopover<R = unknown>(_component: Type<unknown>, _data: object, ..._more: unknown[]): Promise<R> {
    return UNANSWERED;
  }

  async showLoading<T>(_work: () => T | Promise<T>, _target: object, _message?: string): Promise<T> {
    return UNANSWERED;
  }

  async showBasicConfirm(_title: string, _text: string, _params?: object, _extra?: object): Promise<boolean> {
    return UNANSWERED;
  }

  async showAlert(_title: string, _text: string, _params?: object): Promise<boolean> {
    return UNANSWERED;
  }

  async showSelectionConfirm<O extends SelectionOption, S extends SelectionSettings>(
    _title: string,
    _options: readonly O[],
    _settings?: S,
    _dialog?: object,
  ): Promise<Selected<O, S>> {
    return UNANSWERED;
  }

  async showModal<R = unknown>(_component: Type<unknown>, _title: string, _extra?: object): Promise<R> {
    return UNANSWERED;
  }

  async showBasicConfirmModal<R = unknown>(_content: unknown, _title: string, _extra?: object): Promise<R> {
    return UNANSWERED;
  }

  async showCodeEditor(
    _title: string,
    _content: string | null | undefined,
    _mode?: string,
    _readonly?: boolean,
    _theme?: string,
  ): Promise<string | null> {
    return null;
  }

  async showTranslatedError(_error: unknown): Promise<void> {
    return UNANSWERED;
  }

  async showError(_failure: unknown, _params?: object): Promise<void> {
    return UNANSWERED;
  }

  async showInfo(_key: string, _params?: object): Promise<void> {
    return UNANSWERED;
  }

  dismissToast(): void {}

  showObservableError(_failure: unknown): Observable<never> {
    return NEVER;
  }

  createComponentInjector(_data: object): Injector | undefined {
    return undefined;
  }

  focus(_target: unknown): void {}
}
