import { desktopShell, type DesktopShell, type PrintAnswer } from '@core/host/phone-shell';
import { errorText } from '@core/records/reply';
import { optional, required } from '@core/registry/markers';
import type { Cell } from './device-service';

type Printers = DesktopShell['localAppService'];

export interface Availability {
  availability: boolean;
  reason?: string;
}

const withPrinters =
  <B>(answer: (printers: Printers, body: B) => Promise<unknown>): Cell<B> =>
  () => {
    const printers = desktopShell()!.localAppService;
    return body => answer(printers, body);
  };

/** Without a name it asks after the default printer. It never fails: a failure is the reason. */
async function availabilityOf(
  printers: Printers,
  { deviceName }: { deviceName?: string },
): Promise<Availability> {
  try {
    const all = await printers.getPrinters();
    const printer = all.find(({ name, isDefault }) => (deviceName ? name === deviceName : isDefault));
    if (printer?.status === 0) return { availability: true };
    return {
      availability: false,
      reason: printer ? printer.options?.['printer-state-reasons'] : 'Not exist',
    };
  } catch (failure) {
    return { availability: false, reason: errorText(failure) };
  }
}

async function printed(job: Promise<PrintAnswer>): Promise<void> {
  const answer = await job;
  if (answer?.error) throw new Error(errorText(answer.error));
}

const content = required('content', 'string');
const deviceName = required('deviceName', 'string');

/** The printers of the desktop shell's computer. */
export const printMethods = {
  getPrinters: {
    desc: '获取系统打印机列表',
    desktop: withPrinters<void>(printers => printers.getPrinters()),
  },
  isPrinterAvailable: { desc: '打印机是否可用', args: [deviceName], desktop: withPrinters(availabilityOf) },
  print: {
    desc: '打印',
    args: [content, optional('options', 'object')],
    desktop: withPrinters((printers, job: { content: string; options?: object }) =>
      printed(printers.print(job.content, job.options)),
    ),
  },
  printByCommand: {
    desc: '通过系统命令行打印',
    args: [content, deviceName],
    desktop: withPrinters((printers, job: { content: string; deviceName: string }) =>
      printed(printers.printByCommand(job.content, job.deviceName)),
    ),
  },
};
