import { Injectable, inject } from '@angular/core';
import { Dialogs } from '@core/dialogs/dialogs';
import { errorText } from '@core/records/reply';
import { TranslateService } from '@ngx-translate/core';
import { compact } from 'es-toolkit';
import type { Goods } from './booking';

/** Tells the operator what has become of a booking, where the screen alone would leave him guessing. */
@Injectable({ providedIn: 'root' })
export class BookingNews {
  private readonly dialogs = inject(Dialogs);
  private readonly translator = inject(TranslateService);

  booked(goods: Goods): void {
    void this.dialogs.showInfo('Booked: {{goods}}', this.inWords(goods));
  }

  refused(goods: Goods, reason: unknown): void {
    void this.dialogs.showError('Not booked: {{goods}}. {{reason}}', {
      ...this.inWords(goods),
      reason: this.translator.instant(errorText(reason)),
    });
  }

  uncertain(goods: Goods): void {
    void this.dialogs.showError('Not certain whether this is booked: {{goods}}', this.inWords(goods));
  }

  /** The goods in his hand are not where he thinks they are booked: he has to take note before he goes on. */
  async stopsAt(goods: Goods, isIn: boolean): Promise<void> {
    const text = isIn
      ? 'Already booked: {{goods}}. Nothing more was booked.'
      : 'The stock has changed meanwhile. Check whether this is booked: {{goods}}';
    await this.dialogs.showAlert('Booking', text, this.inWords(goods));
  }

  /** "48 Each, Butter 250 g, LPN1001, → B-02-01" */
  private inWords({ quantity, unit = 'Each', item, lpn, from, to }: Goods): { goods: string } {
    const way = compact([from, to && `→ ${to}`]).join(' ');
    return { goods: compact([`${quantity} ${this.translator.instant(unit)}`, item, lpn, way]).join(', ') };
  }
}
