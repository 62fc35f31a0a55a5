import { Component, input, output, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { MenuOption } from './menu';

/** One level of the menu: groups of which one is open, each with its items and inner groups. */
@Component({
  selector: 'menu-level',
  imports: [RouterLink, TranslatePipe],
  templateUrl: './menu-level.html',
  styleUrl: './menu-level.scss',
})
export class MenuLevel {
  readonly options = input.required<MenuOption[]>();
  readonly level = input(0);
  /** The link of the enclosing groups, with a "/" at its end. */
  readonly prefix = input('');
  readonly chosen = output();
  readonly open = signal<MenuOption | undefined>(undefined);

  toggle(group: MenuOption): void {
    this.open.update(open => (open === group ? undefined : group));
  }

  iconOf({ iconName, iconClass = 'ikm' }: MenuOption): string {
    return iconName ? `${iconClass}-before ${iconClass}-${iconName}` : '';
  }
}
