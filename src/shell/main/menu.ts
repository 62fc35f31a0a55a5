import { Injectable, inject } from '@angular/core';
import { AppFiles } from '@core/files/app-files';
import { firstValueFrom } from 'rxjs';

/** An entry of the menu file. */
export interface MenuOption {
  /** Translation key of the name shown. */
  displayName: string;
  /** The entry's part of the link. */
  name: string;
  type: string;
  subItems?: MenuOption[];
  iconName?: string;
  /** Which set of drawings the icon comes from. */
  iconClass?: string;
  /** The flow that an item starts. */
  nodePath?: string;
}

/** The menu file as the deployment serves it. It alone decides what can be started. */
@Injectable({ providedIn: 'root' })
export class Menu {
  private readonly appFiles = inject(AppFiles);
  private options: MenuOption[] = [];

  async load(): Promise<MenuOption[]> {
    return (this.options = await firstValueFrom(this.appFiles.loadMenuOptions<MenuOption[]>()));
  }

  /** The item that a link leads to: the names of its groups and its own, joined by "/". */
  itemAt(link: string): MenuOption | undefined {
    return new Map(links(this.options)).get(link);
  }
}

const links = (options: MenuOption[] = [], prefix = ''): [string, MenuOption][] =>
  options.flatMap(option =>
    option.type === 'item'
      ? [[prefix + option.name, option]]
      : links(option.subItems, `${prefix}${option.name}/`),
  );
