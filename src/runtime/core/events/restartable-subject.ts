import { Observable, Subject, type Observer } from 'rxjs';

/** A subject whose present subscribers can all be completed while it stays usable for new ones. */
export class RestartableSubject<T> extends Observable<T> implements Observer<T> {
  private inner = new Subject<T>();

  constructor() {
    super(subscriber => this.inner.subscribe(subscriber));
  }

  get observed(): boolean {
    return this.inner.observed;
  }

  next(value: T): void {
    this.inner.next(value);
  }

  error(error: unknown): void {
    this.inner.error(error);
  }

  /** Ends the subject for good. */
  complete(): void {
    this.inner.complete();
  }

  completeSubscribers(): void {
    const served = this.inner;
    this.inner = new Subject<T>();
    served.complete();
  }
}
