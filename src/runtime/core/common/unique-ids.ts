import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class UniqueIds {
  /** Makes a counter of `prefix-0001`, …, `prefix-000Z`, `prefix-0010`; full, it starts over one digit wider. */
  uniqueIdGen(prefix = ''): () => string {
    let count = 0;
    let width = 4;
    return () => {
      if (++count === 36 ** width) {
        count = 0;
        width++;
      }
      return `${prefix}-${count.toString(36).toUpperCase().padStart(width, '0')}`;
    };
  }
}
