import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class Lists {
  /** The place of each item in the list; -1 for what it does not hold. */
  findIndices<T>(list: readonly T[] | null = [], items: readonly T[] | null = []): number[] {
    return (items ?? []).map(item => (list ?? []).indexOf(item));
  }
}
