import type { TextTemplate } from '@core/expressions/text-template';
import { projectService } from '../warehouse/client/project-service';
import { sortReceiptDetail } from '../warehouse/records/record-updates';
import type { ReceiptDetail } from '../warehouse/records';
import * as labels from './receiving/label-steps';
import { rest } from './operations';

export class OrlendReceivingNextHandsetService extends projectService({
  ...rest,
  ...labels,
  sortReceiptDetail: sortReceiptDetail<ReceiptDetail>,
}) {
  receivingContainerLabelFn?: TextTemplate;
}
