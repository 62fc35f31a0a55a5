import { Injector, NgZone, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { CommonService } from '@core/common/common-service';
import { FlowService } from '@core/flow/flow-service';
import { Logger } from '@core/logger';
import type { FlowMessage } from '@core/records/flow-message';
import { isSuccess } from '@core/records/reply';
import { MESSAGE_RECEIVER } from '@core/registry/app-tokens';
import { ServiceBase } from '@core/registry/service-base';
import { FormService } from '@core/services/form-service';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import { PACKAGE_VARIABLES } from '@core/state/package-variables';
import { MESSAGE_WORKER } from '@platform/messaging/messaging-connection';
import { AppDesignService } from './app-design-service';
import { Operation, segment, type OperationTable, type Operations } from './operation';
import { duringSignIn, requestHeaders, serverAddress } from './request-headers';

const methods = { GET: 'doGet', POST: 'doPost', PUT: 'doPut', OPTIONS: 'doOptions' } as const;

/** What the service classes of all projects share: how an operation is sent, answered and failed. */
export abstract class ProjectService extends ServiceBase {
  readonly injector = inject(Injector);
  readonly zone = inject(NgZone);
  readonly translateService = inject(TranslateService);
  readonly logger = inject(Logger);
  readonly flowService = inject(FlowService);
  readonly formService = inject(FormService);
  readonly appConfig = inject(AppConfig);
  readonly appState = inject(AppState);
  readonly packageVariables = inject(PACKAGE_VARIABLES);
  readonly commonService = inject(CommonService);
  readonly appMessageWorker = inject(MESSAGE_WORKER);
  readonly appMessageReceiver = inject(MESSAGE_RECEIVER);
  readonly appDesignService = inject(AppDesignService);

  readonly translate = (key: string): string => this.translateService.instant(key);

  async invokeProcessMethod<B, R>(
    implementation: (message: FlowMessage, body: B) => R | Promise<R>,
    message: FlowMessage,
    body: B,
  ): Promise<R> {
    return implementation.call(this, message, body);
  }

  async send<B, R>(operation: Operation<B, R>, message: FlowMessage, body: B): Promise<R> {
    const context =
      operation.needs === 'warehouse'
        ? this.appState.context
        : duringSignIn(this.appState.context, message.payload);
    const { path } = operation;
    const tail = String(operation.tail(body, { message, service: this }));
    const headers = requestHeaders(context, operation.needs === 'nothing' ? undefined : path + tail);
    const url = serverAddress(this.appState.context) + path + segment(tail);
    try {
      const reply = await this.commonService[methods[operation.verb]](url, body as object, headers);
      return isBareValue(operation, reply.body)
        ? (reply.body as R)
        : this.commonService.handleResponseBody(reply);
    } catch (failure) {
      if (operation.needs === 'warehouse') message.setError(failure);
      throw failure;
    }
  }
}

/**
 * A refusal comes in an envelope even where a bare value is due; records have an id, envelopes never. Only a
 * refused login is handed on as it is: the sign-in has a step of its own that looks at it.
 */
const isBareValue = ({ isRaw, needs }: Operation, body: unknown): boolean =>
  isRaw &&
  (needs === 'nothing' ||
    !body ||
    typeof body !== 'object' ||
    !('code' in body) ||
    'id' in body ||
    isSuccess(body.code));

type Member = (this: ProjectService, message: FlowMessage, body: never) => unknown;

/**
 * A service class made from a table. Every entry becomes an operation that takes a message and a body, and a
 * twin with a leading underscore that does its work.
 */
export function projectService<Table extends OperationTable>(table: Table) {
  abstract class ServiceOfTable extends ProjectService {}
  const members = ServiceOfTable.prototype as unknown as Record<string, Member>;
  for (const [name, entry] of Object.entries(table)) {
    members[`_${name}`] = function (message, body) {
      return entry instanceof Operation
        ? this.send(entry, message, body)
        : entry(body, { message, service: this as never });
    };
    members[name] = function (message, body) {
      return this.invokeProcessMethod(Reflect.get(this, `_${name}`), message, body);
    };
  }
  return ServiceOfTable as abstract new () => ProjectService & Operations<Table>;
}
