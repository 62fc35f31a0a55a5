/*
 * Offers small operations under one node path and hands most of the work to injected helpers for
 * files, cookies, cache and bytes. The methods are async even where the work is not, and those
 * that take a message ignore it and read their arguments from the body. Compiled templates and the
 * values of `setCache` share one cache and therefore one space of keys. The pinyin dictionary is
 * loaded only when a text has to be read.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { v1 as timeBasedId } from 'uuid';
import { AppFiles, type AppPackageMetadata } from '../files/app-files';
import { Bytes } from '../common/bytes';
import { Cookies, type CookieOptions } from '../http/cookies';
import { loadLate } from '../http/load-late';
import { Device } from '../host/device';
import { SharedCache } from '../common/shared-cache';
import { compileTextTemplate, type TextTemplate } from '../expressions/text-template';
import type { FlowMessage } from '../records/flow-message';
import { BuiltIn, BuiltInMethod, optional, required } from '../registry/markers';
import { ServiceBase } from '../registry/service-base';
import { registerService } from '../registry/service-registry';
import { AppConfig } from '../state/app-config';

/** The readings of a text: for each character all its readings, in plain letters. */
export type Readings = string[][];

/** Version 1.2.10 comes after 1.2.6. */
const isNewer = (version: string, present: string): boolean =>
  version.localeCompare(present, 'en', { numeric: true }) > 0;

/**
 * These two descriptions serve the markers of several methods; inside some methods a parameter of
 * the same name hides them.
 */
const key = required('key', 'string');
const str = required('str', 'string');

/** The dictionary is large, and most operators never need it. */
const loadPinyin = () => import('pinyin-pro');

/** Small helps that flows and pages call by node path. */
@BuiltIn('Runtime', 'pub.util.service')
@Injectable({ providedIn: 'root' })
export class UtilService extends ServiceBase {
  private readonly files = inject(AppFiles);
  private readonly config = inject(AppConfig);
  private readonly cookies = inject(Cookies);
  private readonly device = inject(Device);
  private readonly cache = inject(SharedCache);
  private readonly bytes = inject(Bytes);

  /** The newest build on the update server, or null when this one is as new. */
  @BuiltInMethod('检查应用更新')
  async checkUpdate(): Promise<AppPackageMetadata | null> {
    // Takes the first value and unsubscribes; a stream that ends without one rejects the call.
    const build = await firstValueFrom(this.files.readAppMetaData());
    // An empty version would compare as older and pass for "no update", so it is reported as an
    // error instead.
    if (typeof build?.version !== 'string' || !build.version)
      throw new Error('The update server names no version.');
    // An older build on the server gives null as well: 1.9.9 is not offered to a running 1.10.0.
    return isNewer(build.version, this.config.applicationVersion) ? build : null;
  }

  @BuiltInMethod('读取Cookie', [key])
  async getCookie(_message: FlowMessage, body: { key: string }): Promise<string> {
    return this.cookies.getCookie(body.key);
  }

  @BuiltInMethod('设置Cookie', [key, required('value', 'string'), optional('options', 'object')])
  async setCookie(
    _message: FlowMessage,
    { key, value, options }: { key: string; value: string; options?: CookieOptions },
  ): Promise<void> {
    this.cookies.setCookie(key, value, options);
  }

  @BuiltInMethod('语言')
  async getLanguage(): Promise<string> {
    return this.device.getLanguage();
  }

  /** Under one key a template is compiled once for as long as the shared cache holds it. */
  @BuiltInMethod('创建模版', [
    required('template', 'string', '模版'),
    optional('templateKey', 'string', '模版缓存键值'),
  ])
  async createTemplate(
    _message: FlowMessage,
    { template, templateKey }: { template: string; templateKey?: string | null },
  ): Promise<{ templateKey: string; templateFn: TextTemplate }> {
    // Undefined, null and an empty key get an id of their own, so templates without a key never
    // share an entry. The caller receives the id and can pass it again to reuse the function.
    templateKey ||= timeBasedId();
    // The lookup goes by key alone. While an entry is held, another template text under the same
    // key still gets the earlier function, so a changed text needs a new key. A value put there by
    // `setCache` under this key would be taken for the function.
    let templateFn = this.cache.getCache<TextTemplate>(templateKey);
    // Nothing is awaited between lookup and entry, so two calls with one key cannot both miss and
    // compile. If compiling throws, nothing is entered.
    if (!templateFn) this.cache.setCache(templateKey, (templateFn = compileTextTemplate(template)));
    return { templateKey, templateFn };
  }

  @BuiltInMethod('保存值到缓存', [required('value', 'any'), key])
  async setCache(_message: FlowMessage, { key, value }: { key: string; value: unknown }): Promise<void> {
    this.cache.setCache(key, value);
  }

  @BuiltInMethod('从缓存读取', [key])
  async getCache<T = unknown>(_message: FlowMessage, body: { key: string }): Promise<T | undefined> {
    // `T` is the caller's word; the type of the stored value is not checked.
    return this.cache.getCache(body.key);
  }

  @BuiltInMethod('返回UUID')
  async uuid(): Promise<string> {
    return timeBasedId();
  }

  @BuiltInMethod('把字节缓冲区转换成字符串', [required('buffer', 'object')])
  async arrayBufferToString(_message: FlowMessage, { buffer }: { buffer: ArrayBuffer }): Promise<string> {
    // The array is a view over the whole buffer, not a copy of it.
    return this.bytes.uint8ArrayToString(new Uint8Array(buffer));
  }

  @BuiltInMethod('返回Base64编码', [str])
  async encodeBase64(_message: FlowMessage, { str }: { str: string }): Promise<string> {
    // `btoa` throws on characters above U+00FF, so the text becomes UTF-8 first and then one
    // character per byte: 第 gives the bytes E7 AC AC, which encode to 56ys.
    return btoa(this.bytes.uint8ArrayToString(new TextEncoder().encode(str)));
  }

  @BuiltInMethod('返回Base64解码', [str])
  async decodeBase64(_message: FlowMessage, { str }: { str: string }): Promise<string> {
    // The way back in reverse order. `atob` throws on text that is not Base64, whereas bytes that
    // are not UTF-8 do not throw but decode to replacement characters.
    return new TextDecoder().decode(this.bytes.stringToUInt8Array(atob(str)));
  }

  /** The readings of one text, or of each text of a list; null without either. */
  @BuiltInMethod('把中文转换成拼音', [optional('content', 'string'), optional('contentArray', 'list')])
  async translateChineseToPinyin(
    _message: FlowMessage,
    { content, contentArray }: { content?: string; contentArray?: string[] },
  ): Promise<Readings | Readings[] | null> {
    // An empty text and an empty list count as absent. The check stands before the import, so such
    // a call does not load the dictionary.
    if (!content && !contentArray?.length) return null;
    const { polyphonic } = await loadLate(loadPinyin);
    // One entry for each character, without tone marks and with v for ü: 重庆1 gives [[zhong,
    // chong], [qing], [1]].
    const read = (text: string): Readings => polyphonic(text, { type: 'array', toneType: 'none', v: true });
    // When both are given, `content` wins and the list is ignored. The assertion holds because the
    // check above has returned unless one of the two is filled.
    return content ? read(content) : contentArray!.map(read);
  }
}

// Importing this module is what enters the service in the registry; its place there follows the
// order of loading unless `putFirst` moves it.
registerService('Runtime.pub.util.service', () => inject(UtilService));
