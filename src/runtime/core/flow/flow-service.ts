/*
 * Makes the engine callable by node path: doInvocation looks up a method here by its name and
 * passes it the flow's message and a body object. The methods are thin, handing over to the
 * dialogs, the HTTP layer, the native bridge or the engine's own navigation. Two things outlive a
 * call: the context in the app state, which flows share, and the map of event listeners, which on
 * and once fill and off empties. Importing the module registers the service, so the import must
 * happen before the first call by path.
 */
import { Injectable, inject } from '@angular/core';
import type { PageletDialogData, RecordDef } from '../dialogs/dialog-data';
import { PageletDialogs } from '../dialogs/pagelet-dialogs';
import { HttpOperations } from '../http/http-operations';
import { NamedTemplates } from '../registry/named-templates';
import { NativeBridge } from '../host/native-bridge';
import { PageService } from '../pages/page-service';
import { setAt, unsetAt } from '../records/paths';
import type { FlowMessage } from '../records/flow-message';
import { NativeAction } from '../records/native-action';
import { BuiltIn, BuiltInMethod, optional, required } from '../registry/markers';
import { registerService } from '../registry/service-registry';
import { FlowEngine } from './flow-engine';

/**
 * Shared by on and once. The declaration of off takes the first entry alone, so correlationId has
 * to stay in front.
 */
const listenerArgs = [
  required('correlationId', 'string', '事件标示'),
  required('nodePath', 'string', '触发服务路径'),
  optional('params', 'object', '调用传入参数'),
];
const logArgs = [required('targetNodePath', 'string'), required('nodePath', 'string')];
const fileName = [required('fileName', 'string')];
const storedArgs = [optional('title', 'string'), required('nodePath', 'string'), optional('data', 'object')];
const deferClose = optional('deferClose', 'boolean');

/** Opens the stored template `nodePath` over `data`. */
interface StoredDialogBody extends Partial<PageletDialogData> {
  nodePath: string;
  data?: object;
}

interface ListenerBody {
  correlationId: string;
  nodePath: string;
  /**
   * Spread into the body of the called service, next to the response.
   */
  params?: Record<string, unknown>;
}

/** The engine as a service of its own: what flows, pagelets and widgets call by node path. */
@BuiltIn('Runtime', 'pub.art.service')
@Injectable({ providedIn: 'root' })
export class FlowService extends FlowEngine {
  private readonly http = inject(HttpOperations);
  private readonly templates = inject(NamedTemplates);
  private readonly pageletDialogs = inject(PageletDialogs);
  private readonly bridge = inject(NativeBridge);
  /**
   * Holds the function that removes each listener, by correlation id. There is at most one
   * listener for an id, and its entry stays until off is called.
   */
  private readonly correlationMap = new Map<string, () => void>();

  /**
   * The listener answers every message for the id until off removes it.
   */
  @BuiltInMethod('侦听事件触发服务调用', listenerArgs)
  async on(message: FlowMessage, body: ListenerBody): Promise<void> {
    this.listen(message, body, () => undefined);
  }

  /**
   * The listener is removed before the service is called, not after. off has no await, so its work
   * is done by the time the call begins: a second message cannot start another run, and the called
   * service may listen for the same id again.
   */
  @BuiltInMethod('侦听事件触发服务调用一次', listenerArgs)
  async once(message: FlowMessage, body: ListenerBody): Promise<void> {
    this.listen(message, body, () => this.off(message, body));
  }

  /**
   * An unknown id is ignored, so calling this twice does no harm.
   */
  @BuiltInMethod('停止侦听事件', [listenerArgs[0]])
  async off(_message: FlowMessage, { correlationId }: { correlationId: string }): Promise<void> {
    this.correlationMap.get(correlationId)?.();
    this.correlationMap.delete(correlationId);
  }

  /**
   * The prefix 'show' matters: the engine matches it in the node path and runs such methods
   * without the loading overlay. Under another name, the page would stay blocked while the
   * operator reads the message.
   */
  @BuiltInMethod('显示未翻译的出错信息', [
    required('error', 'string', '出错信息'),
    optional('interpolateParams', 'object', '出错信息翻译上下文'),
  ])
  async showError(
    _message: FlowMessage,
    body: { error: unknown; interpolateParams?: object },
  ): Promise<void> {
    await this.dialogs.showError(body.error, body.interpolateParams);
  }

  @BuiltInMethod('显示未翻译的出错信息', [required('error', 'string', '出错信息')])
  async showTranslatedError(_message: FlowMessage, { error }: { error: unknown }): Promise<void> {
    await this.dialogs.showTranslatedError(error);
  }

  @BuiltInMethod(
    '显示提示信息',
    [required('text', 'string', '提示消息'), optional('interpolateParams', 'string', '消息解释上下文')],
    { type: 'boolean', desc: '警告确认' },
  )
  async showInfo(_message: FlowMessage, body: { text: string; interpolateParams?: object }): Promise<void> {
    await this.dialogs.showInfo(body.text, body.interpolateParams);
  }

  @BuiltInMethod(
    '显示警告信息的模态对话框, 返回true',
    [
      required('text', 'string', '对话框消息'),
      optional('title', 'string', '对话框标题'),
      optional('interpolateParams', 'string', '消息解释上下文'),
    ],
    { type: 'boolean', desc: '警告确认' },
  )
  showAlert(
    _message: FlowMessage,
    { title = '', text, interpolateParams }: { title?: string; text: string; interpolateParams?: object },
  ): Promise<boolean> {
    return this.dialogs.showAlert(title, text, interpolateParams);
  }

  @BuiltInMethod(
    '显示确认操作的模态对话框, 返回true/false',
    [
      required('text', 'string', '对话框消息'),
      optional('title', 'string', '对话框标题'),
      optional('interpolateParams', 'string', '消息解释上下文'),
      optional('data', 'string', '对话框变量上下文{OKText, CancelText}'),
    ],
    { type: 'boolean', desc: '是否确认' },
  )
  async showBasicConfirm(
    _message: FlowMessage,
    body: {
      title?: string;
      text: string;
      interpolateParams?: object;
      data?: { OKText?: string; CancelText?: string };
    },
  ): Promise<boolean> {
    // A dialog that closes with null or undefined counts as a refusal.
    return !!(await this.dialogs.showBasicConfirm(
      body.title ?? '',
      body.text,
      body.interpolateParams,
      body.data,
    ));
  }

  @BuiltInMethod(
    '显示包含选择列表的模态对话框, 返回选择的值',
    [
      required('options', 'list', '包含value和description的选项列表'),
      optional('title', 'string', '选项对话框标题'),
    ],
    { type: 'object', desc: '包含value和description的选中项' },
  )
  async showSelectionConfirm<O extends { value: unknown }>(
    _message: FlowMessage,
    { options, title = '', settings }: { options: O[]; title?: string; settings?: object },
  ): Promise<O | null | undefined> {
    // Options whose value is null are not offered. If none is left, the result is undefined and no
    // dialog opens; a single remaining option is still put to the operator.
    const choices = options.filter(({ value }) => value !== null);
    return choices.length ? this.dialogs.showSelectionConfirm(title, choices, settings) : undefined;
  }

  @BuiltInMethod('显示动态定义的表单, 返回表单内容', [
    required('title', 'string', '标题'),
    required('recordDef', 'object', '表单定义'),
  ])
  showDynamicForm(
    _message: FlowMessage,
    { title, recordDef }: { title: string; recordDef: RecordDef },
  ): Promise<unknown> {
    return this.pageletDialogs.showDynamicForm(title, recordDef);
  }

  @BuiltInMethod('设置流程执行上下文', [required('key', 'string'), required('value', 'any')])
  async setContextValue(
    _message: FlowMessage,
    { key, value }: { key: string; value: unknown },
  ): Promise<void> {
    // The key is a path: 'label.copies' with 2 gives { label: { copies: 2 } }.
    setAt(this.appState.context, key, value);
  }

  @BuiltInMethod('清除流程执行上下文', [required('key', 'string')])
  async clearContextValue(_message: FlowMessage, { key }: { key: string }): Promise<void> {
    // Clearing 'label.copies' leaves an empty label object behind.
    unsetAt(this.appState.context, key);
  }

  @BuiltInMethod('批量设置流程执行上下文', [required('obj', 'object')])
  async setContextValues(_message: FlowMessage, { obj }: { obj: object }): Promise<void> {
    // Unlike in setContextValue, keys are plain names here and not paths. The merge is shallow, so
    // a nested object replaces the one stored under the same name.
    Object.assign(this.appState.context, obj);
  }

  /** Ends a pass with a message; the flow shows it translated. */
  @BuiltInMethod('抛出错误', [required('error', 'string'), optional('field', 'string')])
  async throwError(
    _message: FlowMessage,
    { error, field }: { error?: string; field?: string },
  ): Promise<never> {
    // The field travels as a property of the error, so whoever catches it can tell which input was
    // refused.
    throw Object.assign(new Error(error || 'Unknown error'), { field });
  }

  @BuiltInMethod('记录调用日志', [...logArgs, required('content', 'string')])
  async logInvocation(): Promise<void> {}

  @BuiltInMethod('记录调用出错日志', [...logArgs, required('error', 'any')])
  async logInvocationOnError(): Promise<void> {}

  @BuiltInMethod('读取包文件资源', fileName)
  loadResource(_message: FlowMessage, body: { fileName: string }): Promise<string> {
    // The path is relative, so the browser resolves it against the base address of the
    // application.
    return this.http.doGetText(`assets/files/${body.fileName}`);
  }

  @BuiltInMethod('读取包Json文件资源', fileName)
  async loadJsonResource(message: FlowMessage, body: { fileName: string }): Promise<unknown> {
    const text = await this.loadResource(message, body);
    // JSON.parse would throw on empty text, so an empty file reads as null. Text that is not JSON
    // rejects with a SyntaxError.
    return text ? JSON.parse(text) : null;
  }

  /**
   * The body names a stored template, which is looked up at each call. A correlation id of an
   * earlier dialog is passed on here, but not by showQuickFindDialog.
   */
  @BuiltInMethod('显示组件对话框', [...storedArgs, optional('formerCorrelationId', 'string'), deferClose])
  showPageletDialog<R = unknown>(message: FlowMessage, body: StoredDialogBody): Promise<R> {
    return this.pageletDialogs.openPageletDialog(
      body.title ?? '',
      'PaddingComponentDialog',
      body.pageletPublisher,
      body.pageletConfigurePublisher,
      this.templates.getTemplate(body.nodePath),
      null,
      message,
      body.data,
      body.formerCorrelationId,
      body.deferClose,
    );
  }

  @BuiltInMethod('显示快速查找对话框', [...storedArgs, deferClose])
  showQuickFindDialog<R = unknown>(message: FlowMessage, body: StoredDialogBody): Promise<R> {
    return this.pageletDialogs.openQuickFindDialog(
      body.title ?? '',
      'PaddingComponentDialog',
      null,
      this.templates.getTemplate(body.nodePath),
      message,
      body.data,
      body.deferClose,
    );
  }

  /**
   * Resolves as soon as the flow has been started, not when it ends. If that flow is already
   * running, it begins again at its first step. For a path that no flow is registered under, the
   * running flow is left all the same and no error is raised.
   */
  @BuiltInMethod('启动流程', [required('nodePath', 'string'), optional('params', 'object')])
  async startFlow(
    _message: FlowMessage,
    { nodePath, params }: { nodePath: string; params?: object },
  ): Promise<void> {
    this.navigate(nodePath, params);
  }

  @BuiltInMethod('退出应用, 只有手机应用支持')
  exitApp(_message?: FlowMessage, _body?: object): Promise<unknown> {
    return this.bridge.bridgePromise(NativeAction.Exit_App)();
  }

  private listen(
    message: FlowMessage,
    { correlationId, nodePath, params }: ListenerBody,
    before: () => unknown,
  ): void {
    // The first registration wins: another one with the same id is dropped, even if it names a
    // different service or other params. To change a listener, call off first.
    if (this.correlationMap.has(correlationId)) return;
    // The event may come long after the flow has gone on, so the listener keeps a clone of the
    // message.
    const kept = message.clone();
    const dispose = this.receiver.addCorrelationListener(
      correlationId,
      async ({ response }) => {
        before();
        // params come last, so an entry named response would replace the one received. A failure
        // of the called service, or a path that is not found, ends here, since no flow is waiting
        // for the result.
        await this.doInvocation(nodePath, kept, { response, ...params }).catch(() => undefined);
      },
      {},
    );
    this.correlationMap.set(correlationId, dispose);
  }
}

// The factory hands out the injected root instance, so calls by node path and code that injects
// FlowService share the same listeners.
registerService('Runtime.pub.art.service', () => inject(FlowService));
registerService('Runtime.pub.page.service', () => inject(PageService));
