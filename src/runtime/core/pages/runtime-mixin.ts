import { defer, type Observable } from 'rxjs';
import { v4 } from 'uuid';
import type { Logger } from '../logger';
import { FlowMessage } from '../records/flow-message';
import { Cursor } from '../input/cursor';
import { targetOf } from '../input/cursor-target';
import { HelperBase, type InvocationOptions } from './helper-base';
import { StaticLocator } from './static-locator';

/** The working members of `HelperBase`, apart from those that the openers of dialogs lend below. */
class Helpers extends HelperBase {
  override get logger(): Logger {
    return StaticLocator.logger;
  }

  override uuid(): string {
    return v4();
  }

  /** Reads URI-encoded JSON; null for anything else. */
  override parseJSON<T>(text: string): T | null {
    try {
      return JSON.parse(decodeURIComponent(text));
    } catch {
      return null;
    }
  }

  override translate(key: string, params?: object): string {
    return StaticLocator.translateService.instant(key, params);
  }

  override navigateBack(): void {
    StaticLocator.flowService.navigateBack();
  }

  override exitFlow(): void {
    StaticLocator.flowService.exitFlow();
  }

  override async doInvocation<T>(
    nodePath: string,
    body?: object,
    options?: InvocationOptions,
  ): Promise<T | undefined> {
    try {
      return await StaticLocator.flowService.doInvocation<T>(nodePath, new FlowMessage(), body, options);
    } catch (failure) {
      void StaticLocator.commonService.showError(failure);
      return undefined;
    }
  }

  /** The stream under this key; each subscriber runs the service anew, without the loading overlay. */
  override loadWithService<T>(cacheKey: string, nodePath: string, body?: object): Observable<T> {
    const { commonService, flowService } = StaticLocator;
    const known = commonService.getCache<Observable<T>>(cacheKey);
    if (known) return known;
    const stream = defer(() =>
      flowService.doInvocation<T>(nodePath, new FlowMessage(), body, { runInBackground: true }),
    );
    commonService.setCache(cacheKey, stream);
    return stream;
  }

  /** Among the children of one parent, only this one holds the class. */
  override toggleExclusive(target: Element | Event, className: string): void {
    const element = target instanceof Event ? (target.currentTarget as Element | null) : target;
    if (!element) return;
    element.parentElement?.getElementsByClassName(className)[0]?.classList.remove(className);
    element.classList.add(className);
  }

  override toggleSelect(element?: Element | null, force?: boolean): boolean {
    return this.toggleClass(element, 'selected', force);
  }

  override toggleClass(element: Element | null | undefined, className: string, force?: boolean): boolean {
    return element?.classList.toggle(className, force) ?? false;
  }

  override confirmExit(): Promise<boolean> {
    return StaticLocator.commonService.showBasicConfirm('Exit', 'Are you sure to exit');
  }

  /** Waits for a control that was made in the same pass of the screen. */
  override focus(target?: object | null): void {
    if (target) StaticLocator.injector.get(Cursor).moveTo(() => targetOf(target));
  }
}

/** These are the same as those of the common service. */
const lent = [
  'createComponentInjector',
  'dismissToast',
  'openPopover',
  'showAlert',
  'showBasicConfirm',
  'showBasicConfirmModal',
  'showCodeEditor',
  'showError',
  'showInfo',
  'showLoading',
  'showModal',
  'showObservableError',
  'showSelectionConfirm',
  'showTranslatedError',
] as const satisfies (keyof HelperBase)[];

const members: PropertyDescriptorMap = Object.getOwnPropertyDescriptors(Helpers.prototype);
Reflect.deleteProperty(members, 'constructor');
for (const name of lent)
  members[name] = {
    value: (...args: unknown[]) =>
      (StaticLocator.commonService[name] as (...all: unknown[]) => unknown)(...args),
    configurable: true,
    writable: true,
  };

/**
 * Puts the working helper API on a class, in the place of members of the same name that the class or its
 * bases define.
 */
export function RuntimeMixin(type: abstract new (...args: never[]) => HelperBase): void {
  Object.defineProperties(type.prototype, members);
}
