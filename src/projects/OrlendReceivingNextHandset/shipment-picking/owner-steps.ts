import { errorText } from '@core/records/reply';
import { acquireDetail, makeHisOwn } from '../../warehouse/booking/shipment-picking';
import type { Call } from '../../warehouse/client/operation';
import type { GroupedPickingTaskDetail, PickingTaskDetail } from '../../warehouse/records';
import {
  colleagueAmong,
  colleagueOn,
  holder,
  isPhaseOne,
  isTwoPhase,
} from '../../warehouse/records/picking-details';
import { isOpen } from '../../warehouse/records/status';
import { servicesOf } from '../../warehouse/steps/service-clients';
import { isPickedInParts } from './pick-quantities';

const title = 'Whether to confirm';

const operatorOf = ({ service }: Call): string => service.appState.loginUser!.loginName;

/** Why the operator cannot have a detail; null once it is his. */
export async function validatePickingTaskOwner(
  { pickedTaskDetail: detail }: { pickedTaskDetail: PickingTaskDetail },
  call: Call,
): Promise<string | null> {
  const operator = operatorOf(call);
  if (colleagueOn(detail, operator) && !isTwoPhase(detail))
    return 'The task has already been assigned to another user.';
  return makeHisOwn(servicesOf(call), detail, operator).then(() => null, errorText);
}

export async function assignPickingTaskOwner(
  { pickedTaskDetail: detail }: { pickedTaskDetail: PickingTaskDetail },
  call: Call,
): Promise<void> {
  const operator = operatorOf(call);
  if (!holder(detail, operator)) await makeHisOwn(servicesOf(call), detail, operator);
}

/** True when a colleague holds some of the group, which the operator has been told. */
export async function assignPickingGroupTaskOwner(
  { groupedTaskDetail: group }: { groupedTaskDetail: GroupedPickingTaskDetail },
  call: Call,
): Promise<boolean> {
  const operator = operatorOf(call);
  // One operator fetches its pallets and another its cases, so it belongs to neither.
  if (!isTwoPhase(group) && isPickedInParts(group)) return false;

  const user = holder(group, operator);
  if (user) {
    const text = 'The task has already been assigned to user {{user}}, do you want to quit?';
    await call.service.flowService.showAlert(call.message, { title, text, interpolateParams: { user } });
    return true;
  }
  if (isPhaseOne(group)) return false;
  for (const detail of group.detailList.filter(isOpen)) await makeHisOwn(servicesOf(call), detail, operator);
  return false;
}

/** False when the operator leaves a shipment to the colleague who works on it. */
export async function checkOtherAssignedUsers(
  { taskDetailList, loginName }: { taskDetailList: PickingTaskDetail[]; loginName: string },
  call: Call,
): Promise<boolean> {
  // Also where he may take over what the colleague has brought to a transit location.
  if (!colleagueAmong(taskDetailList, loginName)) return true;
  const quits = await servicesOf(call).art.showBasicConfirm({
    title,
    text: 'The task has already been assigned to another user, do you want to quit?',
    data: { OKText: 'Yes', CancelText: 'No' },
  });
  return !quits;
}

/** True once the detail is taken, false when a colleague holds it. */
export async function forbidOtherAssignedUsers(
  { taskDetail, loginName }: { taskDetail: PickingTaskDetail; loginName: string },
  call: Call,
): Promise<boolean> {
  const user = colleagueOn(taskDetail, loginName);
  const text = 'The task has already been assigned to user {{user}}.';
  if (user) await servicesOf(call).art.showAlert({ title, text, interpolateParams: { user } });
  else await acquireDetail(servicesOf(call), taskDetail, loginName);
  return !user;
}
