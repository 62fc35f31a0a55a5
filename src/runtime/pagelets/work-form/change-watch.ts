import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, debounceTime, map, share, type Observable } from 'rxjs';
import { AppMessageReceiver } from '@core/events/message-receiver';
import type { ChangeNotice, Watcher } from '@core/holders/watched-holder';
import { NativeAction } from '@core/records/native-action';
import { ResponseMessage } from '@core/records/reply';
import { AppConfig } from '@core/state/app-config';

export interface WatchOptions {
  propertyPath?: string;
  /** Travels along with every change. */
  extended?: Record<string, unknown>;
}

export interface FieldChange {
  field: string;
  oldValue: unknown;
}

/** Tells the terminal what the operator changes in one form; of a burst, such as a scan, the last change. */
@Injectable()
export class ChangeWatch {
  /** Without them nothing is watched. */
  options?: WatchOptions;
  /** Whose listeners hear of the changes; those of the whole terminal when absent. */
  correlationId?: string;
  private readonly watchSubject = new Subject<ChangeNotice>();

  readonly changes: Observable<FieldChange> = this.watchSubject.pipe(
    debounceTime(inject(AppConfig).minuteDuration),
    map(({ propertyPath, oldValue }) => ({ field: propertyPath, oldValue, ...this.options?.extended })),
    takeUntilDestroyed(),
    share(),
  );

  constructor() {
    const receiver = inject(AppMessageReceiver);
    this.changes.subscribe(change => {
      const notice = ResponseMessage.onSuccess('', change);
      receiver.onPlainMessage(NativeAction.Work_Data_Change, notice, this.correlationId);
    });
  }

  watcherOf(propertyPath: string): Watcher | null {
    return this.options ? { watchSubject: this.watchSubject, propertyPath } : null;
  }
}
