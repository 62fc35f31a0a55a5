import { Injectable, inject } from '@angular/core';
import { AppState } from './app-state';
import { Cookies } from '../http/cookies';
import { SharedCache } from '../common/shared-cache';

const STORED_USER = '$loginUser';
const STORED_SERVER = '$serverOption';

/** What the terminal remembers of the signed-in operator. */
@Injectable({ providedIn: 'root' })
export class Session {
  readonly #state = inject(AppState);
  readonly #cookies = inject(Cookies);
  readonly #cache = inject(SharedCache).cache;

  clearState(): void {
    this.#cache.clear();
    this.#cookies.LocalStorage.delete(STORED_USER);
    this.#cookies.LocalStorage.delete(STORED_SERVER);
    this.#cookies.setCookie(this.#cookies.getAuthenticationCookieName(), null);
    this.#state.clearNavigationState();
    this.#state.clearContext();
  }

  /** Keeps the operator and the chosen server on the device, without anything secret. */
  saveState(): void {
    const { loginUser, serverOption } = this.#state;
    const user = { ...loginUser, password: undefined, token: undefined };
    const server = { ...serverOption, extended: { ...serverOption?.extended, credentials: undefined } };
    this.#cookies.LocalStorage.set(STORED_USER, JSON.stringify(user));
    this.#cookies.LocalStorage.set(STORED_SERVER, JSON.stringify(server));
  }
}
