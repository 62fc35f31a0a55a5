/*
 * Shows 60 made-up rows in a work list that draws its own table: the template connects to the
 * list's data source and renders what that emits. Its buttons search the rows by name and id, and
 * open a second list with the zones. With a page size of 100, all rows fit on one page.
 */
import { AsyncPipe } from '@angular/common';
import { Component } from '@angular/core';
import { MatPaginator } from '@angular/material/paginator';
import { range } from 'es-toolkit';
import { WorkListComponent } from '@pagelets/work-list/work-list';
import { ScrollPanel } from '@templates/lists/scroll-panel';

/** A long list with a table of its own, and with every way to get around in it. */
@Component({
  selector: 'location-list',
  imports: [AsyncPipe, MatPaginator, ScrollPanel, WorkListComponent],
  template: `
    <work-list #list [data]="rows">
      <ng-template>
        <button #search type="button" (click)="list.searchItem(search, 'name', 'id')">Find</button>
        <button
          type="button"
          (click)="list.showListField('Zones', 'zones', names, 'FormKeyValue', zones, true)"
        >
          Zones
        </button>
        <div class="tableContainer">
          <table #table>
            <tbody>
              @for (row of list.dataSource.connect() | async; track row) {
                <tr [id]="row['id']">
                  <td>{{ row['name'] }}</td>
                </tr>
              }
            </tbody>
          </table>
        </div>
        <mat-paginator pageSize="100" />
        <scroll-panel [scrolled]="table" />
      </ng-template>
    </work-list>
  `,
})
export class LocationList {
  /**
   * Ids run from L0 to L59. Row 30 breaks the pattern of names: L30 is "Entrée 3", with an accent,
   * so there is no LOC-30.
   */
  protected readonly rows = range(60).map(at => ({
    id: `L${at}`,
    name: at === 30 ? 'Entrée 3' : `LOC-${at}`,
  }));
  protected readonly names = 'VelkorNextHandset.KVR.list:RecommendedPutawayLocationList';
  /**
   * Has the same `listData` wrapping as the body of a list page.
   */
  protected readonly zones = { listData: [{ locationCode: 'A-01' }, { locationCode: 'A-02' }] };
}
