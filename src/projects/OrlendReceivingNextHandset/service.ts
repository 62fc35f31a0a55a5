import type { TextTemplate } from '@core/common/text-template';
import { projectService } from '../warehouse/project-service';
import { sortReceiptDetail } from '../warehouse/record-updates';
import type { ReceiptDetail } from '../warehouse/records';
import * as labels from './label-steps';
import { rest } from './operations';

export class OrlendReceivingNextHandsetService extends projectService({
  ...rest,
  ...labels,
  sortReceiptDetail: sortReceiptDetail<ReceiptDetail>,
}) {
  receivingContainerLabelFn?: TextTemplate;
}
