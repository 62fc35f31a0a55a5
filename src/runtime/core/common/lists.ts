import { Injectable } from '@angular/core';
import { mixinHelpers } from '../records/collection';

@Injectable({ providedIn: 'root' })
export class Lists {
  readonly mixinUtilityHelpers = mixinHelpers;

  /** The place of each item in the list; -1 for what it does not hold. */
  findIndices<T>(list: readonly T[] | null = [], items: readonly T[] | null = []): number[] {
    return (items ?? []).map(item => (list ?? []).indexOf(item));
  }
}
