/** One choice of a select. */
export interface NameValueOption<V = string> {
  value: V;
  name: string;
}
