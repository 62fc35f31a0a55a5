import { compileTextTemplate, type TextTemplate } from '@core/expressions/text-template';
import { Unanswered } from '@core/records/reply';
import { mapValues } from 'es-toolkit';
import { divide, eachesIn, sizeOf, Translate } from '../records/quantities';
import { ReceiptContainer, ReceiptDetail } from '../records';

type Printable = string | number | null | undefined;

/** What the label file reads: `title` holds the captions in the operator's language. */
export interface ContainerLabelModel {
  title: Record<'receiptId' | 'lot' | 'itemCode' | 'LPN', string>;
  data: Record<
    | 'totalContainers'
    | 'order'
    | 'receiptId'
    | 'lot'
    | 'itemCode'
    | 'itemName'
    | 'csQty'
    | 'convertedQty'
    | 'LPN',
    Printable
  >;
}

type LabelledLine = Partial<Pick<ReceiptDetail, 'receiptCode' | 'itemCode' | 'itemName' | 'csQty'>>;

/** A container of this check-in, or one from the history: that one is counted in eaches and has no place. */
interface LabelledContainer {
  order?: number;
  lot?: string;
  quantity: number;
  uom?: number;
}

type StoredContainer = Pick<
  ReceiptContainer,
  'containerCode' | 'itemCode' | 'itemName' | 'csQty' | 'lot' | 'quantity'
>;

const captions = (translate: Translate): ContainerLabelModel['title'] => ({
  receiptId: translate('Receipt Id'),
  lot: translate('Lot'),
  itemCode: translate('Item code'),
  LPN: translate('LPN'),
});

/** Whole cases in the container; a line without a case size prints none. */
const wholeCases = (container: LabelledContainer, csQty: number | undefined) =>
  sizeOf(csQty) ? String(divide(eachesIn(container), csQty)[0]) : '';

/** The label of a container among those just checked in, or among those of a lot in the history. */
export function checkInLabel(
  {
    receiptDetail,
    receiptContainer,
    totalContainers,
    LPN,
  }: {
    receiptDetail: LabelledLine;
    receiptContainer: LabelledContainer;
    totalContainers: number;
    LPN: string;
  },
  translate: Translate,
): ContainerLabelModel {
  const { receiptCode, itemCode, itemName, csQty } = receiptDetail;
  return {
    title: captions(translate),
    data: {
      totalContainers,
      order: receiptContainer.order,
      receiptId: receiptCode,
      lot: receiptContainer.lot,
      itemCode,
      itemName,
      csQty: sizeOf(csQty) ? String(csQty) : '',
      convertedQty: wholeCases(receiptContainer, csQty),
      LPN,
    },
  };
}

/** The label of one container printed anew: it belongs to no batch, so it has no number. */
export function reprintLabel(
  receiptDetail: LabelledLine,
  { containerCode, itemCode, itemName, csQty, lot, quantity }: StoredContainer,
  translate: Translate,
): ContainerLabelModel {
  return {
    title: captions(translate),
    data: {
      totalContainers: '',
      order: '',
      receiptId: receiptDetail.receiptCode,
      lot,
      itemCode,
      itemName,
      csQty,
      convertedQty: wholeCases({ quantity }, receiptDetail.csQty),
      LPN: containerCode,
    },
  };
}

// A value must not carry printer commands. Their two signs travel through the template as stand-ins from the
// private area of Unicode; then each field that holds one is written in the printer's hex form.
const CARET = '\uE05E';
const TILDE = '\uE07E';
const FIELD_WITH_SIGN = new RegExp(`\\^FD([^^]*[${CARET}${TILDE}][^^]*)`, 'g');

const standIns = (value: Printable) =>
  typeof value === 'string' ? value.replaceAll('^', CARET).replaceAll('~', TILDE) : value;

const inHex = (field: string) =>
  field.replaceAll('_', '_5F').replaceAll(CARET, '_5E').replaceAll(TILDE, '_7E');

/** A label file is kept for all its labels: an empty reply in its place would leave them blank. */
export function readLabelFile(text: string): TextTemplate {
  if (!text.trim()) throw new Unanswered('No answer from the server');
  return compileTextTemplate(text);
}

/** The text of one label, as the label printer takes it. */
export function renderContainerLabel(template: TextTemplate, { title, data }: ContainerLabelModel): string {
  return template({ title: mapValues(title, standIns), data: mapValues(data, standIns) }).replace(
    FIELD_WITH_SIGN,
    (_, field: string) => `^FH^FD${inHex(field)}`,
  );
}

/** What goes to the printer in one call: a single label, several in their order, or nothing. */
export function labelsToPrint({
  labelContent,
  labelContentArray,
}: {
  labelContent?: string | null;
  labelContentArray?: string[] | null;
}): string | string[] | undefined {
  const batch = labelContentArray ?? [];
  const single = batch.length === 1 ? batch[0] : labelContent;
  return single || (batch.length > 1 ? batch : undefined);
}
