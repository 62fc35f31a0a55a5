import { Component, inject, viewChild, type AfterViewInit } from '@angular/core';
import { MatPaginator } from '@angular/material/paginator';
import { providePaginatorTexts } from '@core/texts/paginator-texts';
import { NoRows } from '@pagelets/work-list/no-rows';
import type { Row } from '@pagelets/work-list/row-selection';
import { WorkListComponent } from '@pagelets/work-list/work-list';

/** The field in which a row keeps the names of its own fields. */
export const KEYS = '_dynamic_list_fields_';

/** Notes the fields that the rows come with, so that the marks of the list do not show among them. */
export function noteKeys<Rows extends Row[] | null | undefined>(rows: Rows): Rows {
  for (const row of rows ?? []) row[KEYS] = Object.keys(row).filter(key => key !== KEYS);
  return rows;
}

/** Draws each row of the list it stands in as its fields, with their names for captions. */
@Component({
  selector: 'dynamic-rows',
  imports: [MatPaginator, NoRows],
  providers: [providePaginatorTexts()],
  template: `
    <div class="rows">
      @for (row of list.drawnRows(); track row) {
        <button
          type="button"
          [class.selected]="row.vSelected"
          [attr.aria-pressed]="!!row.vSelected"
          (click)="list.toggleSelectRow(row)"
        >
          @for (key of keysOf(row); track key) {
            <span>
              <small>{{ key }}</small>
              {{ textOf(row[key]) }}
            </span>
          }
        </button>
      }
      <no-rows />
    </div>
    @if (list.hasPaginator) {
      <mat-paginator [pageSizeOptions]="list.pageSizeOptions" showFirstLastButtons />
    }
  `,
  styleUrl: './dynamic-rows.scss',
})
export class DynamicRows implements AfterViewInit {
  protected readonly list = inject(WorkListComponent);
  private readonly paginator = viewChild(MatPaginator);

  ngAfterViewInit(): void {
    // The rows of the first page are drawn in a pass of their own.
    queueMicrotask(() => this.list.attach({ paginator: this.paginator() }));
  }

  protected keysOf(row: Row): string[] {
    return row[KEYS] as string[];
  }

  protected textOf(value: unknown): unknown {
    return value && typeof value === 'object' && !(value instanceof Date) ? JSON.stringify(value) : value;
  }
}
