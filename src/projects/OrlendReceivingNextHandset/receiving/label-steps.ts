import type { TextTemplate } from '@core/expressions/text-template';
import {
  checkInLabel,
  labelsToPrint,
  readLabelFile,
  renderContainerLabel,
} from '../../warehouse/labels/container-label';
import type { Call } from '../../warehouse/client/operation';
import type { ProjectService } from '../../warehouse/client/project-service';

interface LabelService extends ProjectService {
  /** The text of each label file with its gaps; read for the first label and then kept. */
  labelTemplates?: Record<string, TextTemplate>;
}

interface LabelFile {
  containerLabelTemplateFile: string;
}

type LabelData = Parameters<typeof checkInLabel>[0] & LabelFile;

type Labels = Parameters<typeof labelsToPrint>[0] & { charset?: string | null };

/** Milliseconds that the printer may take. */
const PRINT_TIMEOUT = 5000;

export async function readReceivingLabelFile(
  { containerLabelTemplateFile: fileName }: LabelFile,
  { message, service }: Call<LabelService>,
): Promise<TextTemplate> {
  const templates = (service.labelTemplates ??= {});
  return (templates[fileName] ??= readLabelFile(
    await service.flowService.loadResource(message, { fileName }),
  ));
}

const render = async (body: LabelData, call: Call<LabelService>): Promise<string> =>
  renderContainerLabel(await readReceivingLabelFile(body, call), checkInLabel(body, call.service.translate));

export async function startZebraLabelPlugin(_: void, { service }: Call): Promise<void> {
  await service.commonService.bridgePromise('start', 'ZebraBluetoothPrinterPlugin')();
}

/** Adds the label of one container to those of the same check-in, which are printed together. */
export async function generateReceivingZebraLabelContent(
  body: LabelData & { labelContentArray: string[] },
  call: Call<LabelService>,
): Promise<string> {
  const label = await render(body, call);
  body.labelContentArray.push(label);
  return label;
}

export async function printZebraLabel(body: Labels | null, { service }: Call): Promise<void> {
  const print = (action: string, content: string) =>
    service.commonService.bridgePromise(action)(content, body?.charset ?? 'UTF-8', PRINT_TIMEOUT);
  const content = labelsToPrint(body ?? {});
  if (Array.isArray(content))
    await print('ZebraBluetoothPrinterService_Async_Print_Array', JSON.stringify(content));
  else if (content) await print('ZebraBluetoothPrinterService_Print', content);
}

/** Prints one label at once; a printer that fails does not hold up the work. */
export async function printReceivingZebraLabel(body: LabelData, call: Call<LabelService>): Promise<void> {
  const labelContent = await render(body, call);
  await printZebraLabel({ labelContent }, call).catch(error =>
    call.service.flowService.showError(call.message, { error }),
  );
}
