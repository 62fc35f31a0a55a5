/*
 * Three small services are lent to one front object, which must forward reads, writes and calls to
 * the injected instances and refuse a clash of names.
 */
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { withMembersOf } from './with-members-of';

@Injectable({ providedIn: 'root' })
class Scales {
  readonly #unit = 'kg';
  tare = 1;
  weigh(gross: number) {
    return `${gross - this.tare} ${this.#unit}`;
  }
}

@Injectable({ providedIn: 'root' })
class Doors {
  readonly #unit = 'm';
  get width() {
    return `2 ${this.#unit}`;
  }
}

@Injectable({ providedIn: 'root' })
class Crane {
  weigh() {
    return 'heavy';
  }
}

it('lends what its groups can do and hold', () => {
  const front = TestBed.runInInjectionContext(() => new (withMembersOf(Scales, Doors))());
  front.tare = 3;
  // The write to `front.tare` lands in the Scales singleton, so 10 - 3 gives 7; the equal `#unit`
  // names never meet.
  expect([front.weigh(10), front.width, TestBed.inject(Scales).tare]).toEqual(['7 kg', '2 m', 3]);
});

it('refuses two groups that lend the same name', () => {
  const Front = withMembersOf(Scales, Doors, Crane);
  expect(() => TestBed.runInInjectionContext(() => new Front())).toThrow('Crane lends "weigh"');
});
