/*
 * Builds two flows over goods that are already received: one shows the containers of a line so
 * that their labels can be printed, the other cancels the check-in of a picked container. Both ask
 * for a receipt, read its lines, have one chosen, settle it and read its containers, and then run
 * their own steps while containers are left. The steps pass data on through one payload, so each
 * relies on those before it having filled their fields.
 */
import { always, loop, type Step, type Work } from '@core/flow/steps';
import { isSameId } from '@core/records/ids';
import { sortBy } from 'es-toolkit';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { aboutContainer, cancelledCheckIn, containersOfLine } from '../../warehouse/booking/inbound';
import { page } from '../../warehouse/contracts/page-contracts';
import {
  askForReceipt,
  chooseLine,
  whileAny,
  type ReceiptLinesPayload,
} from '../../warehouse/steps/receipt-lines';
import { flow } from '../../warehouse/steps/project-flow';
import type { ReceiptContainer } from '../../warehouse/records';
import { workRows } from '../../warehouse/records/work-rows';
import { LABEL_FILE, readLine, settleLine } from './check-in';

/**
 * Both lists are replaced as a whole when they are read. Their lengths decide whether the loops go
 * on, so a step that empties receiptContainerList ends the work on the line.
 */
interface ReceivedPayload extends ReceiptLinesPayload {
  receiptContainerList: ReceiptContainer[];
  /**
   * Set when the operator answers the cancel page, and read by the step right after it; the print
   * flow does not use it.
   */
  pickedReceiptContainer: ReceiptContainer;
}

type ReceivedSteps = Step<ReceivedPayload, FlowTools>[];

/** Containers that are not finished come first. */
const openFirst = (containers: ReceiptContainer[]) => sortBy(containers, [({ status }) => Number(status)]);

/**
 * The list is assigned after the reading has succeeded, so a failure leaves the old one in place.
 * The sort compares statuses as numbers and keeps the order of equal ones: 900, 100, 900 becomes
 * 100, 900, 900.
 */
async function readContainers(p: ReceivedPayload, tools: FlowTools): Promise<void> {
  const about = (listed: ReceiptContainer[]) =>
    listed.map(({ containerCode }) => aboutContainer(containerCode));
  p.receiptContainerList = openFirst(await tools.afresh(() => containersOfLine(tools), about));
}

/**
 * Runs in each round of the outer loop and is also handed to chooseLine for reading the lines
 * again. A receipt without received lines leads back to the question for a receipt, with the
 * message below.
 */
const readLines: Work<ReceivedPayload, FlowTools> = async (p, { orlend }) => {
  const query = { receiptCode: p.receiptId, showReceiptDetail: 1 } as const;
  p.receiptDetailList = workRows(await orlend.getReceiptInContainer(query));
};

/**
 * Told on both levels: for a receipt without such lines and for a line without containers.
 */
const NONE = 'None of this is received';

/** Leads to the containers received on a line, and does its work with them while there are any. */
const withReceivedContainers = (name: string, steps: ReceivedSteps) =>
  flow<ReceivedPayload>(() => [
    loop(`${name}_1`, always, [
      askForReceipt(`${name}_1_1`),
      readLines,
      whileAny(`${name}_1_3`, p => p.receiptDetailList.length, NONE, [
        chooseLine(`${name}_1_3_1`, readLines, always),
        // What comes to light here gets its label at once: later it may be a second one, or its goods be cancelled.
        settleLine,
        readContainers,
        whileAny(`${name}_1_3_4`, p => p.receiptContainerList.length, NONE, steps),
      ]),
    ]),
  ]);

/** The page prints by itself; the operator leaves it by Back or Home. */
export const ReceivingContainerPrint = withReceivedContainers('ReceivingContainerPrint', [
  loop('ReceivingContainerPrint_1_3_4_1', always, [
    page(
      'ReceivingContainerPrint_1_3_4_1_2',
      'OrlendReceivingNextHandset.KVR.page:OrlendReceiptContainerPrintListPage',
      {
        body: ({ receiptContainerList, receiptDetail }) => ({
          containerLabelTemplateFile: LABEL_FILE,
          receiptContainerList,
          receiptDetail,
        }),
      },
    ),
  ]),
]);

/**
 * The page and the step after it take turns until the line has no containers left. The page notes
 * what was picked; the step asks, books and renews the list that the page shows next.
 */
export const ReceivingContainerCancel = withReceivedContainers('ReceivingContainerCancel', [
  page(
    'ReceivingContainerCancel_1_3_4_1',
    'OrlendReceivingNextHandset.KVR.page:OrlendReceiptContainerListPage',
    {
      body: ({ receiptContainerList }) => ({ listData: receiptContainerList }),
      // The page answers with a list, of which the first entry is taken.
      take: (p, [picked]) => {
        p.pickedReceiptContainer = picked;
      },
      isList: true,
      // Its result says whether there is still a container to show. The line is read after the
      // containers, so that both are renewed together.
      readAgain: async (p, tools) => {
        await readContainers(p, tools);
        await readLine(p, tools);
        return p.receiptContainerList.length > 0;
      },
    },
  ),
  async (p, tools) => {
    const { art, book, tryTo } = tools;
    const picked = p.pickedReceiptContainer;
    const isConfirmed = await art.showBasicConfirm({
      title: 'Whether to confirm',
      text: 'Do you want to cancel checking in the receipt container {{lpn}}?',
      interpolateParams: { lpn: picked.containerCode },
      data: { OKText: 'Yes', CancelText: 'No' },
    });
    // Nothing in the payload has changed by now, so the same list comes up again.
    if (!isConfirmed) return;
    const { isAsAsked } = await book(cancelledCheckIn(picked));
    // The container is gone, whether the others can be read again or not.
    const rest = p.receiptContainerList.filter(({ id }) => !isAsAsked || !isSameId(id, picked.id));
    // A list that was read counts even when it is empty, and then ends the loop; rest steps in
    // where the reading gave nothing. If the cancelling did not go as asked, rest still holds the
    // picked container.
    p.receiptContainerList = openFirst((await tryTo(containersOfLine(tools))) ?? rest);
    // The cancelling is done by now, so a failure to read the line must not make this step fail.
    await tryTo(readLine(p, tools));
  },
]);
