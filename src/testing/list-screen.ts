import { draw } from './page-screen';

/** What an operator sees of a list and can do with it. */
export class ListScreen {
  /** The rows as lines of text, their cells parted by "|". A chosen row starts with ">". */
  get rows(): string[] {
    return this.find('tbody tr').map(row => {
      const cells = [...row.querySelectorAll('td')].map(cell =>
        cell.textContent!.replace(/[\u200b\u2060]/g, '').trim(),
      );
      return (row.classList.contains('selected') ? '> ' : '') + cells.join(' | ');
    });
  }

  /** What stands in the place of rows. */
  get note(): string {
    return this.find('no-rows')
      .map(note => note.textContent!.trim())
      .join();
  }

  get headers(): string[] {
    return this.find('th').map(header => header.textContent!.trim());
  }

  /** What the expanded rows show, each as one line of captions and values. */
  get details(): string[] {
    return this.find('row-details').map(details =>
      [...details.querySelectorAll('dt')]
        .map(caption => `${caption.textContent} ${caption.nextElementSibling!.textContent}`)
        .join(', '),
    );
  }

  /** The first cell of each row. */
  get codes(): string[] {
    return this.find('tbody td:first-child').map(cell => cell.textContent!.trim());
  }

  /** The first cell of the row that has the cursor; empty when none has. */
  get cursor(): string {
    const row = this.find('tbody tr').find(row => row === document.activeElement);
    return row?.querySelector('td')!.textContent!.trim() ?? '';
  }

  /** The headers whose filter is in force. */
  get filtered(): string[] {
    return this.find('.in-force').map(label => label.textContent!.trim());
  }

  tap(rowWith: string): void {
    this.rowWith(rowWith).click();
  }

  press(rowWith: string): void {
    this.rowWith(rowWith).querySelector<HTMLElement>('.row-button')!.click();
  }

  expand(rowWith: string): void {
    this.rowWith(rowWith).querySelector<HTMLElement>('.expand-button')!.click();
  }

  sortBy(header: string): void {
    this.find('th')
      .find(each => each.textContent!.trim() === header)!
      .click();
  }

  private rowWith(text: string): HTMLElement {
    return this.find('tbody tr').find(row => row.textContent!.includes(text))!;
  }

  private find(selector: string): HTMLElement[] {
    draw();
    return [...document.querySelectorAll<HTMLElement>(selector)];
  }
}
