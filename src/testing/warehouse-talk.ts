import { HttpBackend, HttpErrorResponse, HttpResponse, type HttpRequest } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '@core/dialogs/dialogs';
import { Logger } from '@core/logger';
import { FlowMessage } from '@core/records/flow-message';
import { ServiceRegistry } from '@core/registry/service-registry';
import { deployment } from '@core/state/deployment';
import '@projects/registrations';
import type { ReceiptDetail } from '@projects/warehouse/records';
import { signRequest } from '@projects/warehouse/client/signing';
import type { FlowTools } from '@projects/warehouse/steps/flow-tools';
import { injectWork } from '@projects/warehouse/steps/pagelet-tools';
import { readFileSync } from 'node:fs';
import { defer } from 'rxjs';
import { Faults, type Fault } from '../../demo/faults';
import type { Warehouse } from '../../demo/warehouse/warehouse';
import { WarehouseServer } from '../../demo/warehouse/warehouse-server';
import pageletSettings from '../assets/files/pageletSettings.json';
import { FlowTalk, type Answers, type Invocation } from './flow-talk';
import type { RecordShape } from './record-shapes';

const PRINT = 'OrlendReceivingNextHandset.KVR.service:printZebraLabel';

const FAILED_REQUEST = /^\d+ [A-Z]+ \//;

/** Whoever sends ids as text takes them so. In a query only their six figures tell them from other values. */
const idAsNumber: RecordShape = (field, value) =>
  typeof value === 'string' && (/Id$/.test(field) ? /^\d+$/ : /^[12]0\d{4}$/).test(value)
    ? Number(value)
    : value;

/**
 * A conversation in the demo warehouse. Services and server are the real ones, with the server's own rules; the
 * test plays the operator and the printer.
 */
export class WarehouseTalk extends FlowTalk {
  readonly warehouse: Warehouse;
  /** The LPNs of each print. */
  readonly prints: string[][] = [];
  /** How the server writes its records, where it isn't as the demo server does. */
  shape?: RecordShape;
  private requests: string[] = [];
  private readonly server = new WarehouseServer();
  private readonly faults = new Faults();

  constructor(
    private readonly warehouseCode: string,
    answers: Answers = {},
  ) {
    super(
      {
        [PRINT]: ({ labelContentArray }: { labelContentArray: string[] }) =>
          void this.prints.push(labelContentArray.map(label => /\^BC\^FD(.*?)\^FS/.exec(label)![1])),
        ...answers,
      },
      [
        {
          provide: HttpBackend,
          useValue: { handle: (request: HttpRequest<unknown>) => defer(() => this.reply(request)) },
        },
      ],
    );
    for (const token of ServiceRegistry.values()) TestBed.inject(token);
    // Failed requests are the daily bread of these talks.
    vi.spyOn(TestBed.inject(Logger), 'error').mockImplementation(text => {
      if (!FAILED_REQUEST.test(text)) console.error(text);
    });
    this.warehouse = this.server.warehouse(warehouseCode);
    this.signIn();
  }

  signIn(): void {
    const { warehouseCode: value } = this;
    const login = { authType: '', username: 'm.berger', password: 'demo', customer: 'NORTH' };
    Object.assign(this.appState.context, {
      $loginUser: {
        loginName: login.username,
        password: login.password,
        ...this.server.logins.signIn(login).session,
        warehouse: { value, description: value },
      },
      $pageletSettings: pageletSettings,
      $serverOption: { settings: { host: 'demo', port: 80 }, extended: { customerId: 'NORTH' } },
      vyxEncode: (...parts: [string, string, string]) => signRequest(deployment.signingKey, ...parts),
    });
  }

  /** What the server was asked since the last look: the end of each path, without ids. */
  takeRequests(): string[] {
    return this.requests.splice(0);
  }

  /** Lets the next request to this path go wrong. */
  fail(path: string, fault: Fault): void {
    this.faults.plan(path, fault);
  }

  /** The server no longer knows who is signed in. */
  expireLogins(): void {
    this.server.logins.expireAll();
  }

  /** Nothing goes wrong any more. */
  mendLine(): void {
    this.faults.clear();
  }

  /** The operator picks a line, which the page then reads afresh. */
  async pickLine(itemCode: string): Promise<void> {
    const lines: ReceiptDetail[] = this.screen!.body['receiptDetailList'];
    const { id } = lines.find(line => line.itemCode === itemCode)!;
    await this.answer({ receiptDetail: structuredClone(this.warehouse.receiving.line(Number(id))) });
  }

  /** Plays a page that books by itself and then hands on; a failure stays with the page. */
  submit(work: (tools: FlowTools) => Promise<unknown>): Promise<void> {
    return this.tryOn(async tools => {
      await work(tools);
      this.report({});
    });
  }

  /** Plays what a page does before it hands on. */
  async tryOn(work: (tools: FlowTools) => Promise<unknown>): Promise<void> {
    void TestBed.runInInjectionContext(injectWork)(new FlowMessage(), work).catch(failure =>
      TestBed.inject(Dialogs).showError(failure),
    );
    await this.settle();
  }

  protected override serve(...call: Invocation): Promise<unknown> {
    return call[0] in this.answers ? super.serve(...call) : this.invoke(...call);
  }

  private async reply({ method, url, params, headers, body }: HttpRequest<unknown>) {
    if (url.startsWith('assets/')) return new HttpResponse({ body: readFileSync(`src/${url}`, 'utf8') });
    const { pathname: path } = new URL(url);
    this.requests.push(
      path
        .replace(/\/\d+$/, '')
        .split('/')
        .pop()!,
    );
    const sent = {
      method,
      path,
      query: Object.fromEntries(params.keys().map(key => [key, params.get(key)!])),
      headers: Object.fromEntries(headers.keys().map(key => [key.toLowerCase(), headers.get(key)!])),
      body: body && JSON.parse(JSON.stringify(body), idAsNumber),
    };
    const reply = await this.faults.answer(path, async () => this.server.answer(sent));
    if (!reply) throw new HttpErrorResponse({ url, status: 0 });
    if (reply.status! >= 400) throw new HttpErrorResponse({ url, status: reply.status });
    return new HttpResponse({
      status: reply.status,
      body: JSON.parse(String(reply.body), this.shape),
    });
  }
}
