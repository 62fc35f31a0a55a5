/** What the warehouse says no to. It reaches the operator as the `msg` of a reply with `code` 1. */
export class Refusal extends Error {}

export function refuse(msg: string): never {
  throw new Refusal(msg);
}
