import { Injectable, inject, type Provider } from '@angular/core';
import { MatPaginatorIntl } from '@angular/material/paginator';
import { TranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';

/** For every component that draws a paginator. At the root it would load with the first screen. */
export const providePaginatorTexts = (): Provider => ({
  provide: MatPaginatorIntl,
  useFactory: () => inject(PaginatorTexts).getPaginatorIntl(),
});

/** The labels of every table paginator. */
@Injectable({ providedIn: 'root' })
export class PaginatorTexts {
  private readonly translator = inject(TranslateService);

  getPaginatorIntl(): MatPaginatorIntl {
    return {
      changes: new Subject(),
      itemsPerPageLabel: this.translator.instant('Items per page:'),
      nextPageLabel: this.translator.instant('Next page'),
      previousPageLabel: this.translator.instant('Previous page'),
      firstPageLabel: this.translator.instant('First page'),
      lastPageLabel: this.translator.instant('Last page'),
      getRangeLabel: (page, pageSize, length) => this.getRangeLabel(page, pageSize, length),
    };
  }

  getRangeLabel(page: number, pageSize: number, length: number): string {
    if (!length || !pageSize) return this.translator.instant('Total items {{length}}', { length });
    const total = Math.max(length, 0);
    const start = page * pageSize;
    const end = start < total ? Math.min(start + pageSize, total) : start + pageSize;
    const range = { startIndex: start + 1, endIndex: end, length: total };
    return this.translator.instant('{{startIndex}} – {{endIndex}} / {{length}}', range);
  }
}
