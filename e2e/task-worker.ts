import { expect, type Page } from '@playwright/test';
import { Operator } from './operator';
import { scan } from './scanner';

/** An operator at the work that comes as tasks. */
export class TaskWorker extends Operator {
  static async at(page: Page, name: string, preference: string, loginName?: string): Promise<TaskWorker> {
    const worker = new TaskWorker(page);
    await worker.signIn(loginName);
    await worker.start(name, preference);
    return worker;
  }

  async start(name: string, preference: string): Promise<void> {
    await this.open(name, 'Tasks');
    await this.choosePreference(preference);
  }

  async choosePreference(preference: string): Promise<void> {
    await expect(this.page.locator('.mat-mdc-option-active')).toBeVisible();
    const offered = await this.page.getByRole('option').allInnerTexts();
    await this.press(...Array<string>(offered.indexOf(preference)).fill('ArrowDown'), 'Enter');
  }

  /** Takes a line that is booked as soon as it is chosen. */
  async fetch(item: string): Promise<void> {
    await expect(this.row(item)).toBeVisible();
    await this.isInList();
    await this.takeTime();
    await this.take(item);
  }

  /** On a cart page the scan finds its field, but only the button submits. */
  async submitPosition(position: string): Promise<void> {
    const field = this.page.locator('[name=pickingCartPos]');
    await expect(field).toHaveValue('');
    await this.isFree();
    await scan(this.page, `${position}\r`);
    await expect(field).toHaveValue(position);
    await this.submit();
  }

  async submit(): Promise<void> {
    await this.isFree();
    await this.tabTo(this.page.getByRole('button', { name: this.text('Submit') }));
    await this.look();
    await this.press('Space');
  }

  async answer(option: string): Promise<void> {
    await expect(this.page.getByRole('radio', { name: 'Continue picking' })).toBeFocused();
    if (option !== 'Continue picking') await this.press('ArrowDown');
    await expect(this.page.getByRole('radio', { name: option })).toBeChecked();
    await this.press('Enter');
  }

  /** The work is done when its list is back, and no longer offers it. */
  async isBackAt(title: string, done: string): Promise<void> {
    await expect(this.page.getByText(title, { exact: true })).toBeVisible();
    await expect(this.page.locator('thead :focus, tbody :focus, mat-paginator').first()).toBeVisible();
    await this.isFree();
    await expect(this.page.getByRole('row', { name: done })).toHaveCount(0);
  }
}
