import { setTimeout as pause } from 'node:timers/promises';
import { json, type Reply } from './http';

/** What goes wrong with a reply. */
export interface Fault {
  /** Hold the reply back, so many milliseconds or until this settles. The work behind it is done at once. */
  wait?: number | Promise<unknown>;
  /** Refuse with this text; nothing is booked. */
  refuse?: string;
  /** Answer this in place of the server; nothing is booked, unless it says so. */
  answer?: { status?: number; body?: unknown; isBooked?: boolean };
  /** Drop the connection, before anything is booked or after it; "silently": after it, and before the reply's first byte. */
  cut?: 'before' | 'after' | 'silently';
  /** How many requests it hits; one unless given. */
  times?: number;
}

/** The faults that wait for their requests. */
export class Faults {
  private planned: { path: string; fault: Fault; left: number }[] = [];

  /** Plans a fault for the next requests to this path or below it. */
  plan(path: string, fault: Fault): void {
    this.planned.push({ path, fault, left: fault.times ?? 1 });
  }

  clear(): void {
    this.planned = [];
  }

  /** Answers a request by way of the fault planned for it, if any; null drops the connection. */
  async answer(path: string, work: () => Promise<Reply>): Promise<Reply | null> {
    const plan = this.planned.find(({ path: start }) => `${path}/`.startsWith(`${start}/`));
    if (!plan) return work();
    if (--plan.left === 0) this.planned.splice(this.planned.indexOf(plan), 1);

    const { wait, refuse, answer, cut } = plan.fault;
    if (cut === 'before') return null;
    if (answer?.isBooked) await work();
    const reply = answer
      ? json(answer.body, answer.status)
      : refuse !== undefined
        ? json({ code: 1, msg: refuse })
        : await work();
    await (typeof wait === 'number' ? pause(wait) : wait);
    if (cut === 'silently') return { hangsUp: true };
    return cut === 'after' ? null : reply;
  }
}
