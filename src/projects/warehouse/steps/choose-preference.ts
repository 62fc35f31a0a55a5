import { choose, type Step } from '@core/flow/steps';
import type { FlowTools } from './flow-tools';
import { page } from '../contracts/page-contracts';
import type { NameValueOption } from '../contracts/option';
import type { CheckInPreference } from '../records';

export interface ReceivingPreferencePayload {
  receivingPrefList: CheckInPreference[];
  receivingPrefOptions: NameValueOption<number>[];
  receivingPrefId: number;
  /** The one in use, with the companies it names as a list. */
  receivingPref: Omit<CheckInPreference, 'quickPutawayCompanies'> & { quickPutawayCompanies: string[] };
}

/** Settles under which preference goods are received; the operator is only asked when there are several. */
export const chooseReceivingPreference = <P extends ReceivingPreferencePayload>(
  step: string,
): Step<P, FlowTools>[] => [
  async (p, { base, stop }) => {
    p.receivingPrefList = await base.getCheckInPreferences();
    if (!p.receivingPrefList?.length) return stop('No matching record found');
    p.receivingPrefOptions = p.receivingPrefList.map(({ id, name }) => ({ value: id, name }));
    p.receivingPrefId = p.receivingPrefList[0].id;
  },
  choose(p =>
    p.receivingPrefList.length > 1
      ? [
          page(step, 'VelkorNextHandset.KVR.page:ReceivingPreferencePage', {
            body: ({ receivingPrefOptions }) => ({ receivingPrefOptions }),
            take: (payload, { receivingPrefId }) => {
              payload.receivingPrefId = receivingPrefId;
            },
          }),
        ]
      : undefined,
  ),
  p => {
    const chosen = p.receivingPrefList.find(({ id }) => id === p.receivingPrefId)!;
    const quickPutawayCompanies = (chosen.quickPutawayCompanies ?? '').split(',');
    p.receivingPref = { ...chosen, quickPutawayCompanies };
  },
];
