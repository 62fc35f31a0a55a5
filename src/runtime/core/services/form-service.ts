/*
 * Opens a stored form in a dialog on a copy of a row, with optional service calls before and
 * after. The load service gets the caller's row itself, while the dialog and the submit service
 * work on the copy. The copy flows back into the row only after the submit service has succeeded,
 * so a refusal leaves the row as it was when the form opened.
 */
import { Injectable, inject } from '@angular/core';
import type { PageletDialogData } from '../dialogs/dialog-data';
import { Dialogs } from '../dialogs/dialogs';
import { PageletDialogs } from '../dialogs/pagelet-dialogs';
import { FlowService } from '../flow/flow-service';
import { FormValues } from '../holders/form-values';
import { FlowMessage } from '../records/flow-message';
import { deepCopy } from '../records/merge';
import { takeOver } from '../records/take-over';
import { BuiltIn, BuiltInMethod, optional, required } from '../registry/markers';
import { NamedTemplates } from '../registry/named-templates';
import { ServiceBase } from '../registry/service-base';
import { registerService } from '../registry/service-registry';

type Row = Record<string, unknown>;

interface RowFormBody extends Pick<
  PageletDialogData,
  'pageletPublisher' | 'pageletConfigurePublisher' | 'formerCorrelationId'
> {
  formNodePath: string;
  /** Completes the row before the form opens. */
  loadServicePath?: string;
  /** Saves what was entered; what it answers joins the row too. */
  submitServicePath?: string;
  /**
   * The caller's own object; a successful edit is merged into it.
   */
  row: Row;
  /**
   * Goes to both services beside the row, but not to the dialog.
   */
  owner?: unknown;
  readonly?: boolean;
  /**
   * Laid under the row's fields in the dialog's data, so a row field of the same name wins.
   */
  propertyPath?: string;
}

/** What pages and pagelets ask for by node path about their forms. */
@BuiltIn('Runtime', 'pub.form.service')
@Injectable({ providedIn: 'root' })
export class FormService extends ServiceBase {
  private readonly formValues = inject(FormValues);
  private readonly flows = inject(FlowService);
  private readonly dialogs = inject(Dialogs);
  private readonly pageletDialogs = inject(PageletDialogs);
  private readonly templates = inject(NamedTemplates);

  /** Edits a row in place, in a stored form. What the submit service refuses changes nothing and gives null. */
  @BuiltInMethod('按表单定义打开对话框, 编辑对象的子对象或列表的元素', [
    required('formNodePath', 'string', '表单定义结点路径'),
    required('loadServicePath', 'string', '打开表单前调用服务加载数据'),
    required('submitServicePath', 'string', '提交表单时调用服务保存数据'),
    required('row', 'object'),
    optional('pageletPublisher', 'object'),
    optional('pageletConfigurePublisher', 'object'),
  ])
  async showForm(message: FlowMessage, body: RowFormBody): Promise<Row | null> {
    const { row, owner, propertyPath } = body;
    // The inner `row` hides the outer one: the load service sees the original, the submit service
    // the edited copy. Without a node path the answer is undefined, and the flow goes on as if the
    // service had nothing to add.
    const call = async (nodePath: string | undefined, row: Row) =>
      nodePath ? this.flows.doInvocation(nodePath, new FlowMessage(), { row, owner }) : undefined;
    const show = (failure: unknown) => void this.dialogs.showError(failure);

    // A failed load is shown and the form opens all the same. The answer is dropped: a load
    // service completes the row by changing the object it is given.
    await call(body.loadServicePath, row).catch(show);
    const edited = await this.pageletDialogs.openPageletDialog<Row | null>(
      'Modify item',
      'PaddingComponentDialog',
      body.pageletPublisher,
      body.pageletConfigurePublisher,
      this.templates.getTemplate(body.formNodePath),
      null,
      message,
      { propertyPath, ...deepCopy(row) },
      body.formerCorrelationId,
    );
    // Comes before the check of the result, so a readonly form gives the row back however the
    // dialog ended, and nothing is submitted.
    if (body.readonly) return row;
    if (!edited) return null;
    // The service's answer joins the copy first, so that values set while saving reach both the
    // row and the result.
    try {
      takeOver(edited, (await call(body.submitServicePath, edited)) ?? {});
    } catch (failure) {
      show(failure);
      return null;
    }
    // Merging keeps the identity of the row for those who hold it. A field that `edited` lacks
    // stays, while a list is replaced whole: [1, 2, 3] edited to [1, 3] becomes [1, 3].
    takeOver(row, edited);
    return edited;
  }

  /** One translated message for each validation error. */
  translateValidationError(errors: Record<string, unknown> | null | undefined): string[] {
    return this.formValues.translateValidationError(errors);
  }
}

// The factory runs when the token is first requested, so loading this module creates no service.
registerService('Runtime.pub.form.service', () => inject(FormService));
