/*
 * Defines the flows that link a cart for picking and for putaway, alike but for the preference
 * they use. Each has a preference chosen, takes a cart code and passes both on to the page for
 * positions. isForGroupCarts narrows the choice to preferences that start by cart and pick by
 * group; one that meets only half of this does not count.
 */
import { page } from '../../warehouse/contracts/page-contracts';
import type { TaskPreference } from '../../warehouse/records';
import { choosePreference, type PreferencePayload } from '../../warehouse/steps/choose-preference';
import { flow } from '../../warehouse/steps/project-flow';

// The terminal has no pages for linking carts, so both flows end at their first one, with a message.

const isForGroupCarts = ({ taskInitMethod, pickMethod }: TaskPreference) =>
  taskInitMethod === 'CART_CODE' && pickMethod === 'GROUP';

export const PickingLinkCart = flow<PreferencePayload<'picking'> & { pickingCartCode: string }>(() => [
  choosePreference('picking', 'PickingLinkCart_4_2', isForGroupCarts),
  page('PickingLinkCart_5', 'VelkorNextHandset.KVR.page:PickingLinkCartPage', {
    body: ['pickingPref'],
    take: ['pickingCartCode'],
  }),
  page('PickingLinkCart_6', 'VelkorNextHandset.KVR.page:PickingLinkCartPositionPage', {
    // The preference is renamed to taskPref here, the name under which the putaway flow hands over
    // its own one too.
    body: ({ pickingCartCode, pickingPref }) => ({ pickingCartCode, taskPref: pickingPref }),
  }),
]);

export const PutawayLinkCart = flow<PreferencePayload<'putaway'> & { pickingCartCode: string }>(() => [
  choosePreference('putaway', 'PutawayLinkCart_4_2', isForGroupCarts),
  page('PutawayLinkCart_5', 'VelkorNextHandset.KVR.page:PutawayLinkCartPage', {
    body: ['putawayPref'],
    take: ['pickingCartCode'],
  }),
  page('PutawayLinkCart_6', 'VelkorNextHandset.KVR.page:PutawayLinkCartPositionPage', {
    body: ({ pickingCartCode, putawayPref }) => ({ pickingCartCode, taskPref: putawayPref }),
  }),
]);
