import { HttpClient, HttpEventType, HttpHeaders, HttpResponse, type HttpEvent } from '@angular/common/http';
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { omitBy } from 'es-toolkit/object';
import { isNil } from 'es-toolkit/predicate';
import { filter, firstValueFrom, tap, type Observable } from 'rxjs';
import { v1 as timeBasedId } from 'uuid';
import { Bytes } from '../common/bytes';
import { AppMessageReceiver } from '../events/message-receiver';
import { isObject } from '../records/merge';
import { NativeAction } from '../records/native-action';
import type { OpenRecord } from '../records/open';
import { Refusal, ResponseMessage, isSuccess } from '../records/reply';
import { AppConfig, type ServerOption } from '../state/app-config';
import { AppState } from '../state/app-state';
import { Cookies } from './cookies';

/** The body is null when the reply had none. */
export type HttpReply<T = unknown> = Pick<HttpResponse<T>, 'status' | 'headers' | 'body'>;

/** A map belongs to the call it is handed to, which may change it. */
export type RequestHeaders = Record<string, string> | HttpHeaders | null;

export type RequestParams = OpenRecord;

interface Request {
  body?: unknown;
  params?: RequestParams;
  headers?: RequestHeaders;
  responseType?: 'json' | 'text' | 'arraybuffer' | 'blob';
  reportProgress?: boolean;
  cache?: RequestCache;
}

function formDataOf(body: unknown): FormData {
  const form = new FormData();
  for (const [key, value] of isObject(body) ? Object.entries(body) : []) {
    const files = value instanceof FileList || Array.isArray(value) ? [...value] : [value];
    if (value instanceof FileList || files[0] instanceof File)
      for (const file of files) form.append(key, file, file.name);
    else if (value instanceof Blob) form.append(key, value, key);
    else form.set(key, String(value ?? ''));
  }
  return form;
}

/** Takes the multipart type out of the headers, so that the web view writes it with its boundary. */
function takeMultipartType(headers?: RequestHeaders): boolean {
  if (!headers || headers instanceof HttpHeaders) return false;
  const name = Object.keys(headers).find(key => key.toLowerCase().includes('content-type'));
  if (!name || headers[name] !== 'multipart/form-data') return false;
  return delete headers[name];
}

const bodyOf = <T>(reply: HttpReply<T>): T => reply.body as T;

/** Every request of the terminal, and what becomes of the replies. */
@Injectable({ providedIn: 'root' })
export class HttpOperations {
  readonly #http = inject(HttpClient);
  readonly #document = inject(DOCUMENT);
  readonly #state = inject(AppState);
  readonly #config = inject(AppConfig);
  readonly #receiver = inject(AppMessageReceiver);
  readonly #cookies = inject(Cookies);
  readonly #bytes = inject(Bytes);
  /** What the server has been asked through the browser's cache, and has not answered yet. */
  readonly #open = new Set<string>();

  /**
   * The browser's cache holds a request back while an equal one hangs. Only then does it go past the cache, since its
   * reply comes later that way.
   */
  doGet<T = unknown>(url: string, params?: RequestParams, headers?: RequestHeaders): Promise<HttpReply<T>> {
    const question = JSON.stringify([url, params]);
    if (this.#open.has(question)) return this.#send('GET', url, { params, headers, cache: 'no-store' });
    this.#open.add(question);
    return this.#send<T>('GET', url, { params, headers }).finally(() => this.#open.delete(question));
  }

  doGetText(url: string, params?: RequestParams, headers?: RequestHeaders): Promise<string> {
    return this.#send<string>('GET', url, { params, headers, responseType: 'text' }).then(bodyOf);
  }

  doGetArrayBuffer(url: string, params?: RequestParams, headers?: RequestHeaders): Promise<ArrayBuffer> {
    return this.#send<ArrayBuffer>('GET', url, { params, headers, responseType: 'arraybuffer' }).then(bodyOf);
  }

  doGetBlob(url: string, params?: RequestParams, headers?: RequestHeaders): Promise<Blob> {
    return this.#send<Blob>('GET', url, { params, headers, responseType: 'blob' }).then(bodyOf);
  }

  doOptions<T = unknown>(
    url: string,
    params?: RequestParams,
    headers?: RequestHeaders,
  ): Promise<HttpReply<T>> {
    return this.#send('OPTIONS', url, { params, headers });
  }

  doPost<T = unknown>(url: string, body?: unknown, headers?: RequestHeaders): Promise<HttpReply<T>> {
    return this.#sendBody('POST', url, { body, headers });
  }

  doPostText(url: string, body?: unknown, headers?: RequestHeaders): Promise<HttpReply<string>> {
    return this.#sendBody('POST', url, { body, headers, responseType: 'text' });
  }

  doPostArrayBuffer(url: string, body?: unknown, headers?: RequestHeaders): Promise<HttpReply<ArrayBuffer>> {
    return this.#sendBody('POST', url, { body, headers, responseType: 'arraybuffer' });
  }

  doPostBlob(url: string, body?: unknown, headers?: RequestHeaders): Promise<HttpReply<Blob>> {
    return this.#sendBody('POST', url, { body, headers, responseType: 'blob' });
  }

  doPut<T = unknown>(url: string, body?: unknown, headers?: RequestHeaders): Promise<HttpReply<T>> {
    return this.#sendBody('PUT', url, { body, headers });
  }

  doDelete<T = unknown>(url: string, body?: unknown, headers?: RequestHeaders): Promise<HttpReply<T>> {
    return this.#sendBody('DELETE', url, { body: body ?? {}, headers });
  }

  /** Sends files and fields; the listeners of the body's `correlationId` hear how far it has come. */
  doUpload<T = unknown>(
    url: string,
    body: { correlationId?: string; [field: string]: unknown },
    headers?: RequestHeaders,
  ): Promise<HttpReply<T>> {
    const correlationId = body.correlationId || timeBasedId();
    takeMultipartType(headers);
    const request = { body: formDataOf(body), headers, reportProgress: true };
    const tellProgress = (percent: number) =>
      this.#receiver.onPlainMessage(
        NativeAction.Request_Async,
        ResponseMessage.onSuccess('', { percent }),
        correlationId,
      );
    return firstValueFrom(
      this.#request<T>('POST', url, request).pipe(
        tap(event => {
          if (event.type === HttpEventType.UploadProgress && event.total) {
            tellProgress(Math.round((100 * event.loaded) / event.total));
          }
        }),
        filter(event => event instanceof HttpResponse),
      ),
    );
  }

  /** Hands a file of the server to the device's own way of saving; an empty one is not saved. */
  async doDownload(
    url: string,
    params?: RequestParams,
    fileName = '',
    headers?: RequestHeaders,
  ): Promise<number> {
    const reply = await this.#send<Blob>('GET', url, { params, headers, responseType: 'blob' });
    if (reply.body?.size) {
      const link = this.#document.createElement('a');
      link.href = URL.createObjectURL(reply.body);
      link.download = fileName;
      link.hidden = true;
      this.#document.body.append(link);
      link.click();
      URL.revokeObjectURL(link.href);
      link.remove();
    }
    return 0;
  }

  /** The data of a reply envelope. Without a code it is none, and tells nothing of what the server has done. */
  handleResponseBody<T = unknown>({ status, body }: Pick<HttpReply, 'status' | 'body'>): T {
    if (body != null) {
      const { code, msg, data } = body as ResponseMessage<T>;
      if (isSuccess(code)) return data as T;
      throw code ? new Refusal(msg) : new Error(msg || 'The server reports an error');
    }
    if (status !== 200) throw new Error('Empty response');
    return body as T;
  }

  /** Adds to the given map by what the runtime's own back ends know the operator and the terminal. */
  buildSecurityHeaders(headers: Record<string, string> = {}): Record<string, string> {
    const { authentication, applicationId, applicationVersion } = this.#config;
    const session = this.#cookies.getCookie('SESSION');
    const token = this.#cookies.getCookie('token');
    if (session) {
      headers['X-SESSION'] = session;
    } else if (!authentication || authentication.type === 'Basic') {
      const { loginName, password } = this.#state.loginUser!;
      const login = `${loginName}:${password}`;
      // One byte for each sign, unless there are signs that do not fit into one.
      const isWide = /[\u0100-\uffff]/.test(login);
      const bytes = isWide ? this.#bytes.uint8ArrayToString(new TextEncoder().encode(login)) : login;
      headers['Authorization'] = `Basic ${btoa(bytes)}`;
    } else if (authentication.type === 'JWT' && token) {
      headers['Authorization'] = `Bearer ${token}`;
    }
    headers['X-APP'] = `[${applicationId}@${applicationVersion}]`;
    return headers;
  }

  /** The address of a path on a server; without a host the path stands for itself. */
  buildUrl({ settings }: Pick<ServerOption, 'settings'>, path: string): string {
    const { scheme, host, port, relative } = settings;
    return host ? `${scheme || 'http'}://${host}:${port || 80}${relative || ''}/${path}` : path;
  }

  #sendBody<T>(method: string, url: string, request: Request): Promise<HttpReply<T>> {
    const { body, headers } = request;
    const asForm = takeMultipartType(headers) && body != null && !(body instanceof FormData);
    return this.#send(method, url, { ...request, body: asForm ? formDataOf(body) : body });
  }

  #send<T>(method: string, url: string, request: Request): Promise<HttpReply<T>> {
    return firstValueFrom(
      this.#request<T>(method, url, request).pipe(filter(event => event instanceof HttpResponse)),
    );
  }

  #request<T>(
    method: string,
    url: string,
    { params, headers, ...request }: Request,
  ): Observable<HttpEvent<T>> {
    return this.#http.request(method, url, {
      ...request,
      // A query names what it asks for.
      params: omitBy(params ?? {}, isNil),
      headers: headers ?? undefined,
      withCredentials: true,
      observe: 'events',
    }) as Observable<HttpEvent<T>>;
  }
}
