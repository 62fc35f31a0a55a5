import type { Injector, Type } from '@angular/core';
import { NEVER, type Observable } from 'rxjs';
import type { Logger } from '../logger';
import { mixinHelpers } from '../records/collection';

export interface InvocationOptions {
  /** No loading overlay: the operator goes on working. */
  runInBackground?: boolean;
  /** With a correlation id in the body, the call runs beside the progress spinner. */
  progressOptions?: { maxWaitTimeout?: number };
}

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

  parseJSON(_text: string): any {
    return null;
  }

  translate(_key: string, _params?: object): string {
    return '';
  }

  navigateBack(): void {}

  exitFlow(): void {}

  /** Calls a service; a failure is shown as an error toast and gives no result. */
  async doInvocation<T = any>(
    _nodePath: string,
    _body?: object,
    _options?: InvocationOptions,
  ): Promise<T | undefined> {
    return undefined;
  }

  loadWithService<T = any>(_cacheKey: string, _nodePath: string, _body?: object): Observable<T> | undefined {
    return undefined;
  }

  toggleExclusive(_target: Element | Event, _className: string): void {}

  toggleSelect(_element?: Element | null, _force?: boolean): boolean {
    return false;
  }

  toggleClass(_element: Element | null | undefined, _className: string, _force?: boolean): boolean {
    return false;
  }

  async confirmExit(): Promise<any> {
    return 0;
  }

  async openPopover(_component: Type<unknown>, _data: object, ..._more: any[]): Promise<any> {
    return 0;
  }

  async showLoading<T>(_work: () => T | Promise<T>, _target: object, _message?: string): Promise<T> {
    return 0 as T;
  }

  async showBasicConfirm(_title: string, _text: string, _params?: object, _extra?: object): Promise<any> {
    return 0;
  }

  async showAlert(_title: string, _text: string, _params?: object): Promise<any> {
    return 0;
  }

  async showSelectionConfirm(
    _title: string,
    _options: object[],
    _settings?: object,
    _dialog?: object,
  ): Promise<any> {
    return 0;
  }

  async showModal(_component: Type<unknown>, _title: string, _extra?: object): Promise<any> {
    return 0;
  }

  async showBasicConfirmModal(_content: unknown, _title: string, _extra?: object): Promise<any> {
    return 0;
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

  async showTranslatedError(_error: unknown): Promise<any> {
    return 0;
  }

  async showError(_key: string, _params?: object): Promise<any> {
    return 0;
  }

  async showInfo(_key: string, _params?: object): Promise<any> {
    return 0;
  }

  dismissToast(): void {}

  showObservableError(_key: string): Observable<never> {
    return NEVER;
  }

  createComponentInjector(_data: object): Injector | undefined {
    return undefined;
  }

  focus(_target: unknown): void {}
}
