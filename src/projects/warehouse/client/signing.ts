import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';

/**
 * The signature that ties a request to its path (unescaped, without query), its time and its login.
 *
 * The browser's own `crypto.subtle` would not do: it is missing on the plain http pages that most terminals open.
 */
export function signRequest(key: string, path: string, time: string, token: string): string {
  const digest = hmac(sha256, utf8ToBytes(key), utf8ToBytes([path, time, token].join('\n')));
  return btoa(String.fromCharCode(...digest)).slice(0, 17);
}
