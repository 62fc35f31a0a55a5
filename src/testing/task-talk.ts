import type { TaskDetail } from '@projects/warehouse/records';
import type { Answers } from './flow-talk';
import { WarehouseTalk } from './warehouse-talk';

/** A conversation with the task work of the demo warehouse. */
export class TaskTalk extends WarehouseTalk {
  constructor(answers: Answers = {}) {
    super('W2', answers);
  }

  /** What the server has booked. */
  get journal(): string[] {
    return this.warehouse.taskWork.journal;
  }

  get rows(): TaskDetail[] {
    return this.screen!.body['listData'];
  }

  /** The server's own line of a task. */
  line(task: string, index = 0) {
    return this.warehouse.taskWork.lines.filter(({ taskCode }) => taskCode === task)[index];
  }

  /** The bodies with which an operation of the base project was called. */
  sent(operation: string): unknown[] {
    return this.calls
      .filter(([path]) => path === `VelkorNextBase.KVR.service:${operation}`)
      .map(([, body]) => body);
  }

  /** Starts a flow under a preference, and chooses a task or a cart where one is named. */
  async begin(flow: string, preference: string, code?: string): Promise<this> {
    await this.start(`VelkorNextHandset.KVR.flow:${flow}`);
    await this.prefer(preference);
    if (code) await this.answer([{ code, pickingCartCode: code }]);
    return this;
  }

  async prefer(preference: string): Promise<void> {
    const [[key, options]] = Object.entries<{ value: number; name: string }[]>(this.screen!.body);
    await this.answer({
      [key.replace('Options', 'Id')]: options.find(({ name }) => name === preference)!.value,
    });
  }

  /** Taps the row of an item. */
  tap(item: string): Promise<void> {
    return this.answer([this.rows.find(({ itemCode }) => itemCode === item)]);
  }
}
