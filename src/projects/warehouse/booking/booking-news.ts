import { Injectable, inject } from '@angular/core';
import { Dialogs } from '@core/dialogs/dialogs';
import { TranslateService } from '@ngx-translate/core';
import { compact } from 'es-toolkit';
import type { Change, Goods } from './booking';

const ofStock = {
  booked: 'Booked: {{goods}}',
  alreadyBooked: 'Already booked: {{goods}}. Nothing more was booked.',
  refused: 'Not booked: {{goods}}. {{reason}}',
  unknown: 'Not certain whether this is booked: {{goods}}',
  unclear: 'Check whether this is booked: {{goods}}',
};

const ofPlan: typeof ofStock = {
  booked: 'Planned location changed: {{goods}}',
  alreadyBooked: 'Planned location changed: {{goods}}',
  refused: 'Planned location not changed: {{goods}}. {{reason}}',
  unknown: 'Check whether the planned location has changed: {{goods}}',
  unclear: 'Check whether the planned location has changed: {{goods}}',
};

const ofCancellation: typeof ofStock = {
  booked: 'Check-in cancelled: {{goods}}',
  alreadyBooked: 'Check-in cancelled: {{goods}}',
  refused: 'Check-in not cancelled: {{goods}}. {{reason}}',
  unknown: 'Check whether the check-in is cancelled: {{goods}}',
  unclear: 'Check whether the check-in is cancelled: {{goods}}',
};

const ofDeeds = { plan: ofPlan, cancellation: ofCancellation };

const textsFor = ({ deed }: Goods) => (deed ? ofDeeds[deed] : ofStock);

/** Why goods are not booked that the operator would have booked by what was on his screen. */
export const changeText = ({ from }: Goods, { place, lot }: Change): string => {
  // What is in the hand has another goal; what is to be fetched lies elsewhere.
  if (place) return from ? 'These goods are at {{place}} now.' : 'These goods go to {{place}} now.';
  return lot ? 'Lot {{lot}} is wanted now.' : 'Only {{left}} Each of these goods are left.';
};

/** Tells the operator what has become of a booking, where the screen alone would leave him guessing. */
@Injectable({ providedIn: 'root' })
export class BookingNews {
  private readonly dialogs = inject(Dialogs);
  private readonly translator = inject(TranslateService);

  /** Takes the place of older news `about` the same thing, and of no other, however alike they read. */
  booked(goods: Goods, about: object): void {
    void this.dialogs.showNews(textsFor(goods).booked, this.inWords(goods), false, about);
  }

  refused(goods: Goods, reason: unknown): void {
    this.failed(textsFor(goods).refused, { ...this.inWords(goods), reason });
  }

  /** What is "unknown" the terminal will still look into; what is "unclear" only the operator can settle. */
  uncertain(goods: Goods, how: 'unknown' | 'unclear'): void {
    this.failed(textsFor(goods)[how], this.inWords(goods));
  }

  /** The work goes on without it. */
  failed(key: string, values: object): void {
    void this.dialogs.showNews(key, values, true);
  }

  /** The goods in his hand are not where he thinks they are booked: he has to take note before he goes on. */
  async stopsAt(goods: Goods, how: 'alreadyBooked' | 'unclear'): Promise<void> {
    await this.dialogs.showAlert('Booking', textsFor(goods)[how], this.inWords(goods));
  }

  /** "48 Each, Butter 250 g, LPN1001, → B-02-01" */
  private inWords({ quantity, unit = 'Each', item, lpn, from, to, deed }: Goods): { goods: string } {
    const amount = deed !== 'plan' && `${quantity} ${this.translator.instant(unit)}`;
    const way = compact([from, to && `→ ${to}`]).join(' ');
    return { goods: compact([amount, item, lpn, way]).join(', ') };
  }
}
