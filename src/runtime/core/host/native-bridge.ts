import { Injectable, inject } from '@angular/core';
import { defer, firstValueFrom, timeout } from 'rxjs';
import { pause } from '../events/timing';
import { PHONE_SHELL_READY, phoneBridge } from './phone-shell';
import { isSuccess, type ResponseMessage } from '../records/reply';

/** The one way in which the terminal calls its phone shell. */
@Injectable({ providedIn: 'root' })
export class NativeBridge {
  readonly #ready = inject(PHONE_SHELL_READY);

  /**
   * Makes a function of a native action: it takes the action's arguments and answers the data of the
   * shell's reply, or fails with the shell's message. Calls made before the shell is ready wait for it.
   */
  bridgePromise<T = unknown>(action: string, service = 'BaseNativeBridge', timeoutMs = 0) {
    return async (...args: unknown[]): Promise<T> => {
      const exec = phoneBridge();
      if (!exec) throw 'Function not supported.';
      const call = async () => {
        await this.#ready;
        return new Promise<T>((resolve, reject) => {
          const answered = (reply: unknown) => {
            const { code, data, msg } = reply as ResponseMessage<T>;
            if (isSuccess(code)) resolve(data as T);
            else reject(msg);
          };
          exec(answered, reject, service, action, args);
        });
      };
      if (timeoutMs <= 0) return call();
      await pause();
      return firstValueFrom(defer(call).pipe(timeout(timeoutMs)));
    };
  }
}
