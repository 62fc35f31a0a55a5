/*
 * Checks how receiving labels are rendered from a template, gathered and handed to the printer
 * bridge. Every test builds its own fake call, whose service notes what reaches the printer and
 * what is shown as an error, runs the label steps against it and compares those notes. State is
 * shared in two places: the array that the caller passes in to gather labels, and the templates
 * kept on the service, so a new fake call starts with no template read.
 */
import { FlowMessage } from '@core/records/flow-message';
import type { ProjectService } from '@projects/warehouse/client/project-service';
import { generateReceivingZebraLabelContent, printReceivingZebraLabel, printZebraLabel } from './label-steps';

/** A phone shell whose printer takes everything, or fails. */
function callWith(printer: () => Promise<unknown> = async () => undefined) {
  const printed: [action: string, ...args: unknown[]][] = [];
  const shown: unknown[] = [];
  const loadResource = vi.fn(async () => '<%- data.LPN %> <%- data.order %>/<%- data.totalContainers %>');
  const service = {
    translate: (key: string) => key,
    commonService: {
      // The bridge is called in two stages, first with the action and then with its arguments.
      // Both are noted as one flat entry before the printer answers, so a print that fails is
      // noted as well.
      bridgePromise:
        (action: string) =>
        (...args: unknown[]) => {
          printed.push([action, ...args]);
          return printer();
        },
    },
    flowService: {
      loadResource,
      showError: async (_: unknown, { error }: { error: unknown }) => void shown.push(error),
    },
  };
  return {
    call: { message: new FlowMessage(), service: service as unknown as ProjectService },
    printed,
    shown,
    loadResource,
  };
}

const label = (order: number) => ({
  containerLabelTemplateFile: 'receiving-container.ejs',
  receiptDetail: { receiptCode: 'R1', itemCode: 'A', itemName: 'Apples' },
  receiptContainer: { order, quantity: 1, uom: 12 },
  totalContainers: 2,
  LPN: `L${order}`,
});

it('prints the labels of one check-in together, in their order', async () => {
  const { call, printed, loadResource } = callWith();
  const labelContentArray: string[] = [];
  await generateReceivingZebraLabelContent({ ...label(1), labelContentArray }, call);
  await generateReceivingZebraLabelContent({ ...label(2), labelContentArray }, call);
  await printZebraLabel({ labelContentArray }, call);
  expect(printed).toEqual([
    ['ZebraBluetoothPrinterService_Async_Print_Array', '["L1 1/2","L2 2/2"]', 'UTF-8', 5000],
  ]);
  // Both labels name the same file, so the second is rendered from the template that the first one
  // left on the service.
  expect(loadResource).toHaveBeenCalledOnce();
});

it('takes each label from the file that is named for it', async () => {
  const { call, loadResource } = callWith();
  const labelContentArray: string[] = [];
  for (const [index, containerLabelTemplateFile] of ['a.ejs', 'b.ejs', 'a.ejs'].entries()) {
    // The third round finds a.ejs already kept on the service, so the text queued for it here is
    // not fetched and the label is made from the first one.
    loadResource.mockResolvedValueOnce(`${containerLabelTemplateFile} <%- data.LPN %>`);
    const body = { ...label(index), containerLabelTemplateFile, labelContentArray };
    await generateReceivingZebraLabelContent(body, call);
  }
  expect(labelContentArray).toEqual(['a.ejs L0', 'b.ejs L1', 'a.ejs L2']);
});

// A list of one label goes out as bare text and wins over labelContent. A null list falls back to
// labelContent, and a null charset to UTF-8. An empty list or a null body does not reach the
// bridge at all.
it.each([
  [
    { labelContentArray: ['one'], labelContent: 'other' },
    [['ZebraBluetoothPrinterService_Print', 'one', 'UTF-8', 5000]],
  ],
  [
    { labelContentArray: null, labelContent: 'one', charset: null },
    [['ZebraBluetoothPrinterService_Print', 'one', 'UTF-8', 5000]],
  ],
  [{ labelContentArray: [] }, []],
  [null, []],
])('prints a single label by itself, and nothing without one: %j', async (labels, expected) => {
  const { call, printed } = callWith();
  await printZebraLabel(labels, call);
  expect(printed).toEqual(expected);
});

it('tells that a label was not printed and lets the work go on', async () => {
  const { call, shown } = callWith(async () => {
    throw 'Out of paper';
  });
  // This must resolve although the printer throws: the error, here a bare string, goes to
  // showError unchanged.
  await printReceivingZebraLabel(label(1), call);
  expect(shown).toEqual(['Out of paper']);
});
