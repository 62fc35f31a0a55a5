/*
 * Builds the step that settles the preference for one kind of work. It reads the list from the
 * server, keeps what fits in the payload, presets the first and shows a page only when more than
 * one is left. The payload keys are made from the kind, so "picking" leads to `pickingPref` and
 * `pickingPrefList`.
 */
import { choose, type Step } from '@core/flow/steps';
import { isSameId, onceEach } from '@core/records/ids';
import { page } from '../contracts/page-contracts';
import type { CheckInPreference, TaskPreference } from '../records';
import type { FlowTools } from './flow-tools';
import type { Services } from './service-clients';

/** What a preference is for each kind of work. */
interface Preferences {
  /** With the companies it names as a list. */
  receiving: Omit<CheckInPreference, 'quickPutawayCompanies'> & { quickPutawayCompanies: string[] };
  picking: TaskPreference;
  putaway: TaskPreference;
  replenishment: TaskPreference;
}

type Kind = keyof Preferences;

/** The preference in use, as `pickingPref`, and those it was chosen from, as `pickingPrefList`. */
export type PreferencePayload<K extends Kind> = Record<`${K}Pref`, Preferences[K]> &
  Record<`${K}PrefList`, Preferences[K][]>;

const pages = {
  receiving: 'VelkorNextHandset.KVR.page:ReceivingPreferencePage',
  picking: 'VelkorNextHandset.KVR.page:PickingPreferencePage',
  putaway: 'VelkorNextHandset.KVR.page:PutawayPreferencePage',
  replenishment: 'VelkorNextHandset.KVR.page:ReplenishmentPreferencePage',
} as const;

const reads: { [K in Kind]: (server: Services) => Promise<Preferences[K][] | undefined> } = {
  // A text such as "C1,C2" becomes ["C1", "C2"]. An undefined reply stays undefined and is left to
  // `onceEach`.
  receiving: async ({ base }) =>
    (await base.getCheckInPreferences())?.map(preference => ({
      ...preference,
      quickPutawayCompanies: String(preference.quickPutawayCompanies ?? '').split(','),
    })),
  picking: ({ base }) => base.getPickingPreferences(),
  putaway: ({ base }) => base.getPutawayPreferences(),
  replenishment: ({ base }) => base.getReplenishmentPreferences(),
};

/** Settles under which preference the work is done; the operator is only asked when several of them `fit`. */
export function choosePreference<K extends Kind, P extends PreferencePayload<K>>(
  kind: K,
  step: string,
  fit: (preference: Preferences[K]) => boolean = () => true,
): Step<P, FlowTools> {
  // The key is only known at run time, hence `Reflect` here and in `use`; the list must have been
  // stored before this is called.
  const offered = (p: P): Preferences[K][] => Reflect.get(p as object, `${kind}PrefList`);
  const use = (p: P, preference?: Preferences[K]) => Reflect.set(p, `${kind}Pref`, preference);

  // The page gets only ids and names, so its answer is looked up in the stored list again; an id
  // that is not in it sets the preference to undefined.
  const ask = page<P, (typeof pages)[Kind]>(step, pages[kind], {
    body: p => ({ [`${kind}PrefOptions`]: offered(p).map(({ id, name }) => ({ value: id, name })) }) as never,
    take: (p, result) =>
      use(
        p,
        offered(p).find(({ id }) => isSameId(id, Reflect.get(result, `${kind}PrefId`))),
      ),
  });
  return choose<P, FlowTools>(() => [
    async (p, tools) => {
      const fitting = onceEach(await reads[kind](tools)).filter(fit);
      // Nothing is written to the payload in this case, so an earlier choice stays as it was.
      if (!fitting.length) return tools.stop('No matching record found');
      Reflect.set(p, `${kind}PrefList`, fitting);
      // With a single match this is the final choice; with several it holds until the operator's
      // answer replaces it.
      use(p, fitting[0]);
    },
    choose(p => (offered(p).length > 1 ? [ask] : undefined)),
  ]);
}
