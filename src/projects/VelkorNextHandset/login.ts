/*
 * Signs the user in, has one of the warehouses chosen and enters it. The choice travels in
 * currentWarehouse, and without one the last step offers nothing to go on with.
 */
import { choose } from '@core/flow/steps';
import { page } from '../warehouse/contracts/page-contracts';
import { flow } from '../warehouse/steps/project-flow';
import { enterWarehouse, signIn, type LoginPayload } from '../warehouse/steps/sign-in';

/** For sites with many warehouses: the list can be searched, also by the sound of the Chinese names. */
export const Login = flow<LoginPayload>(() => [
  async (p, tools) => {
    const { util, art } = tools;
    const warehouses = await signIn(p, tools, { vyxVersion: p.serverOption.extended?.vyxVersion });
    const contentArray = warehouses.map(({ description }) => description);
    // All names go out in one call, and the answer is matched by position: the third warehouse
    // gets pinyinNames[2], so neither list may be filtered or sorted in between.
    const pinyinNames = await util.translateChineseToPinyin({ contentArray });
    const options = warehouses.map((warehouse, i) => ({ ...warehouse, pinyinName: pinyinNames[i] }));
    p.currentWarehouse = await art.showSelectionConfirm({
      title: 'Warehouse',
      options,
      settings: { filter: true },
    });
  },
  choose(p => p.currentWarehouse && [enterWarehouse, page('Login_11_4', '')]),
]);
