/*
 * Shows the lines of a server's reply in a paged Material table. A click on the button clears
 * `lines`, which removes the table, then fetches and sets them, which creates a new one. The table
 * hands its lines to the data source once, when its view is ready, so it depends on being created
 * anew for each reply.
 */
import { Component, input, signal, viewChild, type AfterViewInit } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatPaginator } from '@angular/material/paginator';
import { MatTableDataSource, MatTableModule } from '@angular/material/table';

type Line = Record<string, unknown>;

@Component({
  selector: 'lines-table',
  imports: [MatPaginator, MatTableModule],
  template: `
    <table mat-table [dataSource]="source">
      @for (column of columns; track column) {
        <ng-container [matColumnDef]="column">
          <th mat-header-cell *matHeaderCellDef>{{ column }}</th>
          <td mat-cell *matCellDef="let line">{{ line[column] }}</td>
        </ng-container>
      }
      <tr mat-header-row *matHeaderRowDef="columns"></tr>
      <tr mat-row *matRowDef="let line; columns: columns"></tr>
    </table>
    <mat-paginator [pageSizeOptions]="[5, 10, 25, 100]" />
  `,
})
export class LinesTable implements AfterViewInit {
  readonly lines = input.required<Line[]>();
  readonly columns = ['itemCode', 'itemName', 'totalQty', 'openQty'];
  readonly source = new MatTableDataSource<Line>();
  private readonly paginator = viewChild.required(MatPaginator);

  ngAfterViewInit(): void {
    // The paginator comes before the data, so that the source cuts the lines to one page from the
    // start and does not first draw them all.
    this.source.paginator = this.paginator();
    this.source.data = this.lines();
  }
}

/** A plain table, drawn anew with each reply of the server. */
@Component({
  selector: 'app-root',
  imports: [LinesTable, MatButton],
  template: `
    <button matButton (click)="load()">Load</button>
    @if (lines(); as lines) {
      <lines-table [lines]="lines" />
    }
  `,
})
export class Lines {
  readonly lines = signal<Line[] | undefined>(undefined);

  async load(): Promise<void> {
    // Without this the old table would stay, and its source would keep the old lines. If the
    // request fails, no table is shown.
    this.lines.set(undefined);
    const reply = await fetch('/lines');
    this.lines.set(await reply.json());
  }
}
