/*
 * Goes from a page with a code field to a page with a table, and back. Enter on the first page
 * lets `Warehouse` send its requests and then calls the router, whose list page reads the rows as
 * it is created. `Warehouse` is the one object that both pages share, so the rows have to be
 * loaded before the router moves on.
 */
import { HttpClient, provideHttpClient } from '@angular/common/http';
import {
  Component,
  Injectable,
  inject,
  provideZoneChangeDetection,
  viewChild,
  type AfterViewInit,
  type ElementRef,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatTableModule } from '@angular/material/table';
import { bootstrapApplication } from '@angular/platform-browser';
import { Router, RouterLink, RouterOutlet, provideRouter } from '@angular/router';
import { firstValueFrom } from 'rxjs';

@Injectable({ providedIn: 'root' })
class Warehouse {
  rows: string[][] = [];
  private readonly http = inject(HttpClient);

  async load(bookings: number): Promise<void> {
    // One after the other, each sent once the last is answered. A code of 2 posts the ids 0 and 1
    // and then gets the rows, three requests in all.
    for (let id = 0; id < bookings; id++) await firstValueFrom(this.http.post('/book', { id }));
    // Puts a new array in place of the old one, so a list page that already exists would not see
    // it. Anything else in the reply is received but not kept.
    ({ rows: this.rows } = await firstValueFrom(this.http.get<Pick<Warehouse, 'rows'>>('/rows')));
  }
}

/** Its code says how many bookings come before the request for the rows. */
@Component({
  selector: 'code-page',
  imports: [FormsModule, MatFormField, MatInput, MatLabel],
  template: `
    <mat-form-field>
      <mat-label>Code</mat-label>
      <input #field matInput name="code" [(ngModel)]="code" (keydown.enter)="submit()" />
    </mat-form-field>
  `,
})
class CodePage implements AfterViewInit {
  /**
   * Coming back creates this page anew with an empty field, so the next code is not added to the
   * last.
   */
  code = '';
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly warehouse = inject(Warehouse);
  private readonly router = inject(Router);

  ngAfterViewInit(): void {
    this.field().nativeElement.focus();
  }

  async submit(): Promise<void> {
    // An empty code becomes 0 and leads straight to the rows. If a request fails, the page does
    // not change.
    await this.warehouse.load(Number(this.code));
    await this.router.navigate(['/list']);
  }
}

@Component({
  selector: 'list-page',
  imports: [FormsModule, MatFormField, MatInput, MatLabel, MatTableModule, RouterLink],
  template: `
    <a class="backButton" routerLink="/">Back</a>
    <mat-form-field>
      <mat-label>Item code</mat-label>
      <input #field matInput name="itemCode" [(ngModel)]="itemCode" />
    </mat-form-field>
    <table mat-table [dataSource]="rows">
      @for (column of columns; track column) {
        <ng-container [matColumnDef]="column">
          <th mat-header-cell *matHeaderCellDef>{{ column }}</th>
          <td mat-cell *matCellDef="let row">{{ row[$index] }}</td>
        </ng-container>
      }
      <tr mat-header-row *matHeaderRowDef="columns"></tr>
      <tr mat-row *matRowDef="let row; columns: columns"></tr>
    </table>
  `,
})
class ListPage implements AfterViewInit {
  readonly rows = inject(Warehouse).rows;
  /**
   * The first row sets the number of columns, so there has to be one: four cells give `Column1` to
   * `Column4`. The template picks the cells by place, and a shorter row leaves its last ones
   * blank.
   */
  readonly columns = this.rows[0].map((_, index) => `Column${index + 1}`);
  itemCode = '';
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  ngAfterViewInit(): void {
    // The bench stops its clock only when the cursor is in this field.
    this.field().nativeElement.focus();
  }
}

/**
 * A page change as the framework's guide would write it: Enter, a request, the router, a page with one field and a
 * table, the cursor in it. It is built apart, so that the router and its kin do not slow the yardstick's start.
 */
@Component({ selector: 'app-root', imports: [RouterOutlet], template: '<router-outlet />' })
class Pages {}

void bootstrapApplication(Pages, {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true, runCoalescing: true }),
    provideHttpClient(),
    provideRouter([
      { path: '', component: CodePage },
      { path: 'list', component: ListPage },
    ]),
  ],
});
