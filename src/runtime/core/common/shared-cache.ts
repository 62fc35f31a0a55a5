import { Injectable } from '@angular/core';
import { LRUCache } from 'lru-cache';

/** What the terminal has read and may use again for a moment; log-out empties it. */
@Injectable({ providedIn: 'root' })
export class SharedCache {
  /** Its entries live 86.4 seconds. */
  readonly cache = new LRUCache<string, NonNullable<unknown>>({ max: 100, ttl: 86_400 });

  getCache<T = unknown>(key: string): T | undefined {
    return this.cache.get(key) as T | undefined;
  }

  setCache(key: string, value: unknown): void {
    this.cache.set(key, value as NonNullable<unknown>);
  }
}
