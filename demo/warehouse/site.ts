/** What the rules of every task know of their warehouse. Each names the other rules that it calls on. */
export interface Site {
  readonly code: string;
  readonly locations: Set<string>;
  nextId(): number;
}
