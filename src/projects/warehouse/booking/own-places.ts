import type { LoginUser } from '@core/state/app-state';
import type { TaskDetail } from '../records';
import { isSameCode } from '../records/codes';

/** The places that each operator has named since he signed in, by the ids of their lines. */
const named = new WeakMap<LoginUser, Map<string, string>>();

export function noteOwnPlace(user: LoginUser, { id }: TaskDetail, place: string): void {
  const places = named.get(user) ?? new Map<string, string>();
  named.set(user, places.set(String(id), place));
}

/** Marks the lines whose place the server gives like any other, though it was the operator who has named it. */
export function markOwnPlaces(user: LoginUser, lines: TaskDetail[]): TaskDetail[] {
  const places = named.get(user);
  for (const line of places ? lines : []) {
    const place = places!.get(String(line.id));
    if (place && isSameCode(place, line.toLoc)) line.isUnplanned = true;
  }
  return lines;
}
