import { phoneBridge } from '../host/phone-shell';

/** The address bar never shows a route: a page found there on a reload could not be opened anyway. */
export function keepAddressPlain(): void {
  if (!phoneBridge()) history.replaceState(history.state, '', document.baseURI);
}
