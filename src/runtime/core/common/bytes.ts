import { Injectable } from '@angular/core';

/** Texts whose characters each stand for one byte, as data addresses and the phone shell use them. */
@Injectable({ providedIn: 'root' })
export class Bytes {
  stringToUInt8Array(text: string): Uint8Array<ArrayBuffer> {
    return Uint8Array.from({ length: text.length }, (_, i) => text.charCodeAt(i));
  }

  uint8ArrayToString(bytes: Uint8Array): string {
    return Array.from(bytes, byte => String.fromCharCode(byte)).join('');
  }

  dataURLToBlob(dataUrl: string): Blob {
    const [, type, data] = /^data:([^;,]*);.*?,(.*)$/s.exec(dataUrl) ?? [];
    if (data === undefined) throw new Error('Not a Base64 data address');
    return new Blob([this.stringToUInt8Array(atob(data))], { type });
  }
}
