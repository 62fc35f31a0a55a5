import { FetchBackend, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';

/**
 * Sends what has a say about the browser's cache with `fetch`, which alone can pass it by. All else goes the usual
 * way, since `fetch` reads none of the phone shell's own files and tells nothing of an upload.
 */
export const besideTheCache: HttpInterceptorFn = (request, next) =>
  request.cache ? inject(FetchBackend).handle(request) : next(request);
