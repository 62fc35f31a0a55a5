import { HttpHeaders } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { HttpOperations, type RequestHeaders } from '../http/http-operations';
import type { PointCutConditions } from '../conditions/condition-tree';
import type { FlowMessage } from '../records/flow-message';
import { nullHeaderBuilder } from '../records/keys';
import { BuiltIn } from '../registry/markers';
import { ServiceBase } from '../registry/service-base';
import { registerService } from '../registry/service-registry';

type Verb = 'Get' | 'Put' | 'Post' | 'Delete';

/** Where queries go and how they are sent. It is read anew for each query, so it may follow the sign-in. */
export interface DataBackEnd {
  baseUrl?: string;
  /** By default "Post". The last two read one address and cannot count. */
  readonly httpMethod?: Verb | 'Text' | 'Json';
  /** For "Text" and "Json", when it is not the base address. */
  readonly queryUrl?: string;
  readonly headerBuilder?: (message: FlowMessage, body: unknown) => RequestHeaders | undefined;
}

export interface DataQuery {
  conditions?: PointCutConditions | object;
  [field: string]: unknown;
}

const isVerb = (method: DataBackEnd['httpMethod']): method is Verb => method !== 'Text' && method !== 'Json';
const withoutSlash = (address = ''): string => address.replace(/\/$/, '');

/** Sends queries to a back end. Each data source of a project is an instance of its own. */
@BuiltIn('Runtime', 'pub.data.service')
@Injectable({ providedIn: 'root' })
export class DataService extends ServiceBase {
  private readonly http = inject(HttpOperations);

  backEnd: DataBackEnd = {};
  /** Adds to every request what the runtime's own back ends know the operator by. */
  buildSecurityHeaders = false;

  /** A back end given here decides on headers and method only; the addresses are always this service's. */
  async doQuickFind<T = unknown>(
    message: FlowMessage,
    body: unknown,
    query: DataQuery,
    backEnd = this.backEnd,
  ): Promise<T> {
    const { httpMethod = 'Post' } = backEnd;
    const headers = this.headersFor(message, body, backEnd);
    if (isVerb(httpMethod)) return this.send(httpMethod, 'query', query, headers);
    const { baseUrl, queryUrl = withoutSlash(baseUrl) } = this.backEnd;
    const text = await this.http.doGetText(queryUrl, undefined, headers);
    return httpMethod === 'Text' ? (text as T) : JSON.parse(text || 'null');
  }

  async doQuickFindCount<T = unknown>(
    message: FlowMessage,
    body: unknown,
    query: DataQuery,
    backEnd = this.backEnd,
  ): Promise<T> {
    const { httpMethod = 'Post' } = backEnd;
    if (!isVerb(httpMethod)) throw new Error('Function not supported.');
    return this.send(httpMethod, 'count', query, this.headersFor(message, body, backEnd));
  }

  private async send<T>(
    verb: Verb,
    task: 'query' | 'count',
    query: DataQuery,
    headers: RequestHeaders,
  ): Promise<T> {
    const address = `${withoutSlash(this.backEnd.baseUrl)}/${task}`;
    return this.http.handleResponseBody(await this.http[`do${verb}`](address, query, headers));
  }

  private headersFor(
    message: FlowMessage,
    body: unknown,
    { headerBuilder = nullHeaderBuilder }: DataBackEnd,
  ): RequestHeaders {
    const own = headerBuilder(message, body);
    const security = this.buildSecurityHeaders ? this.http.buildSecurityHeaders() : {};
    return own instanceof HttpHeaders
      ? Object.entries(security).reduce((all, [name, value]) => all.set(name, value), own)
      : { ...own, ...security };
  }
}

registerService('Runtime.pub.data.service', () => inject(DataService));
