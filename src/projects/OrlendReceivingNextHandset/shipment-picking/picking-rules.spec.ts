/*
 * Checks the rules of picking without any page: how details fall into groups, how quantities are
 * written and offered in parts, how lists are sorted and tidied, and who may take over a detail.
 * The first sections call the plain functions with small hand-made records and compare ids or
 * texts. The last one sends each ownership operation through the flow service to a simulated
 * server that notes what was acquired, so result, acquired ids and messages are judged together.
 */
import { FlowMessage } from '@core/records/flow-message';
import { WarehouseTalk } from '@testing/warehouse-talk';
import { groupPickingTaskDetail } from '../../VelkorNextHandset/task-work/cart-groups';
import type { LoadSummary, PickingTaskDetail, ShipmentSummary } from '../../warehouse/records';
import { groupDetails, groupOf, groupings } from './grouping';
import { prepareAssignedUserList, prepareLoadList, prepareShipmentList } from './list-steps';
import { pickOptions, quantityTexts } from './pick-quantities';

/**
 * Ids follow the position, starting at 1, so an expected [[1, 2], [3]] speaks of the first, second
 * and third fact. The facts are spread last: one that is explicitly undefined takes a default
 * away, as the detail without a location needs.
 */
const details = (...facts: Partial<PickingTaskDetail>[]): PickingTaskDetail[] =>
  facts.map((fact, index) => ({
    id: index + 1,
    status: 100,
    itemCode: 'A',
    fromLoc: 'L1',
    fromQty: 1,
    totalQty: 2,
    ...fact,
  }));
/**
 * Gives the key back as its own translation, so the expected texts hold the bare unit codes, such
 * as 2PL5CS3EA.
 */
const asItIs = (key: string) => key;

describe('groups', () => {
  it.each([
    ['ofShipment', 'overlook the category', [{ category1: 'x' }, {}], [[1, 2]]],
    ['ofShipmentAgain', 'mind the category', [{ category1: 'x' }, {}], [[1], [2]]],
    ['ofShipment', 'take no lot for an empty one', [{ lot: '' }, {}, { lot: 'B' }], [[1, 2], [3]]],
    ['ofShipment', 'tell codes with "#" apart', [{ itemCode: 'A#', lot: 'B' }, { lot: '#B' }], [[1], [2]]],
    [
      'ofShipment',
      'go by the transit location',
      [{ fromTransitLoc: 'T' }, { fromLoc: 'L2', fromTransitLoc: 'T' }],
      [[1, 2]],
    ],
    [
      'ofLoad',
      'go by both locations',
      [{ fromTransitLoc: 'T' }, { fromLoc: 'L2', fromTransitLoc: 'T' }],
      [[1], [2]],
    ],
    ['ofLoad', 'keep loads apart', [{ loadId: 1 }, { loadId: 2 }], [[1], [2]]],
    ['ofLoad', 'mind the category', [{ category1: 'x' }, {}], [[1], [2]]],
    [
      'ofShipment',
      'follow the locations',
      [{ status: '900' }, { fromLoc: undefined }, { fromLoc: 'L3' }, { fromLoc: 'L2' }],
      [[4], [3], [2], [1]],
    ],
    [
      'ofShipmentAgain',
      'follow the server',
      [{ status: '900' }, { fromLoc: 'L3' }, { fromLoc: 'L2' }],
      [[2], [3], [1]],
    ],
  ] as const)('%s %s', (rule, _, facts, ids) => {
    // Compares the order of the groups as well as their members. In "follow the locations" the
    // finished detail lies at L1 and still comes last, after L2, L3 and the one without a
    // location: [[4], [3], [2], [1]].
    const groups = groupDetails(details(...facts), groupings[rule]);
    expect(groups.map(({ detailList }) => detailList.map(({ id }) => id))).toEqual(ids);
  });

  it.each(['ofShipment', 'ofShipmentAgain', 'ofLoad'] as const)('%s never hold different goods', rule => {
    // Each field is changed alone against a default detail. A rule that joined the two would let
    // the operator pick different goods, or goods from different places, as one.
    const differences = { itemCode: 'B', lot: 'L2', twoPhaseFlag: 1, fromLoc: 'L2', fromTransitLoc: 'T' };
    const overlooked = Object.entries(differences).filter(
      ([field, value]) => groupDetails(details({}, { [field]: value }), groupings[rule]).length < 2,
    );
    // Comparing the list of fields, not a count, makes a failure name the field that the rule
    // overlooks.
    expect(overlooked).toEqual([]);
  });

  it('add up what is open of their details, and are as far as the least of them', () => {
    const group = groupOf(
      details(
        { attribute1: 'A', status: '900' },
        { attribute1: '' },
        { attribute1: 'B' },
        { attribute1: 'A' },
      ),
    );
    // Three of the four details are open, one each, so 3 are open although the finished one still
    // carries its quantity; the total counts all four, 4 x 2 = 8. The empty attribute is skipped
    // and the second A is not repeated, hence A/B.
    expect(group).toMatchObject({ attribute1: 'A/B', lot: '', fromQty: 3, totalQty: 8, taskStatus: 100 });
  });

  it('for a cart hold one item at one location', () => {
    const groups = groupPickingTaskDetail({
      detailList: details({}, { itemCode: 'B' }, {}, { fromLoc: 'L2' }),
    });
    // The first and the third detail share item and location and add up to 2, though another item
    // stands between them.
    expect(groups.map(({ itemCode, fromLoc, fromQty }) => `${fromQty} ${itemCode} ${fromLoc}`)).toEqual([
      '2 A L1',
      '1 B L1',
      '1 A L2',
    ]);
  });
});

describe('quantities', () => {
  // 253 is 2 x 100, then 5 x 10, then 3. Single eaches hold nothing, yet their empty text is
  // joined too, which leaves the space at the end. A case size of 0 leaves the pallet without
  // brackets. 12.3 less 12 must read 0.3, without the tail that binary fractions would leave.
  it.each([
    [253, { plQty: 100, csQty: 10 }, '2PL5CS3EA', 'PL(10CS) CS(10EA) '],
    [31, { csQty: 24, mpQty: 6 }, '1CS1MP1EA', 'CS(24EA) MP(6EA) '],
    [200, { plQty: 100, csQty: 0 }, '2PL', ''],
    [12.3, { csQty: 12 }, '1CS0.3EA', 'CS(12EA) '],
    [0, { plQty: 100, csQty: 10 }, '', ''],
  ])('%s in %o read %s', (fromQty, sizes, convertedFromQty, convertedUnit) => {
    expect(quantityTexts({ fromQty, totalQty: 0, ...sizes }, asItIs)).toMatchObject({
      convertedFromQty,
      convertedUnit,
    });
  });

  // With pallets, cases and eaches all present, the cases are offered as eaches: 253 gives 2PL and
  // 53EA, never three parts. Exactly one pallet, 100, is offered as 10CS, because a pallet counts
  // only when more than one pallet's worth is open. The value 0 stands for all and appears only
  // beside two parts.
  it.each([
    [250, '2PL=200, 5CS=50, 2PL 5CS(All)=0'],
    [253, '2PL=200, 53EA=53, 2PL 53EA(All)=0'],
    [205, '2PL=200, 5EA=5, 2PL 5EA(All)=0'],
    [53, '5CS=50, 3EA=3, 5CS 3EA(All)=0'],
    [100, '10CS=100'],
    [100.5, '1PL=100, 0.5EA=0.5, 1PL 0.5EA(All)=0'],
    [0.5, '0.5EA=0.5'],
    [0, ''],
  ])('%s open eaches can be picked as %s', (fromQty, offered) => {
    const options = pickOptions({ fromQty, totalQty: 253, plQty: 100, csQty: 10 }, asItIs);
    expect(options.map(({ description, value }) => `${description}=${value}`).join(', ')).toBe(offered);
  });
});

describe('lists', () => {
  it('of loads begin with the open ones, in the order of their waves', () => {
    const loadList = [
      { id: 1, taskStatus: '900' },
      { id: 2, taskStatus: 100 },
      { id: 3, taskStatus: 100, waveId: null },
      { id: 4, taskStatus: 100, waveId: 10 },
      { id: 5, taskStatus: 100, waveId: 9, addressList: [{ shipTo: 'X' }] },
    ] as LoadSummary[];
    const rows = prepareLoadList({ loadList });
    // Wave 9 stands before wave 10, so waves compare as numbers and not as text. Loads without a
    // wave follow, and the finished one comes last, its status being text here and a number
    // elsewhere.
    expect(rows.map(({ idStr, taskCompleted }) => `${idStr}${taskCompleted ? ' done' : ''}`)).toEqual([
      '5',
      '4',
      '3',
      '2',
      '1 done',
    ]);
    expect(rows[0].addressList).toEqual([{ name: '', value: 'X' }]);
  });

  it('leave missing what is missing', () => {
    const shipmentList: ShipmentSummary[] = [
      { code: 'S', taskStatus: null, assignedUserList: ['a', '', null] },
    ];
    // Both calls work on the records in place, which is why the expectation below looks at the
    // list that was handed in. Empty and null users drop out, while a status of null stays null.
    prepareShipmentList({ shipmentList });
    prepareAssignedUserList({ list: shipmentList });
    expect(shipmentList).toEqual([
      { code: 'S', taskStatus: null, assignedUserList: [{ name: 'a', value: 'a' }] },
    ]);
    expect(prepareLoadList({ loadList: [{ code: 'S' }] })).toEqual([{ code: 'S', addressList: [] }]);
  });
});

describe('ownership', () => {
  const SERVICE = 'OrlendReceivingNextHandset.KVR.service';
  // The first is the signed-in operator, the same name as the loginName passed below; the second
  // is somebody else.
  const [own, held] = [{ assignedUser: 'm.berger' }, { assignedUser: 'B' }];
  const phaseOne = { twoPhaseFlag: '1' };
  // The transit location is what tells the phases apart: with the flag alone the goods still wait
  // for their move, with a location they have made it.
  const phaseTwo = { ...phaseOne, fromTransitLoc: 'T' };
  const ANOTHER = 'The task has already been assigned to another user.';

  // Each row ends with the answer, the ids acquired and the number of messages. A detail of 100 on
  // pallets of 40 leaves a rest of 20, so it is picked in parts and its owner is no obstacle; 80
  // is two whole pallets and is one. 10.8 on pallets of 3.6 must count as exactly three, whatever
  // binary division leaves over.
  it.each<[string, string, Partial<PickingTaskDetail>[], result: unknown, taken: number[], told: number]>([
    [
      'assignPickingGroupTaskOwner',
      'takes what is open and not yet his',
      [own, { status: 900 }, {}],
      false,
      [3],
      0,
    ],
    [
      'assignPickingGroupTaskOwner',
      'passes over what a colleague has finished',
      [{}, { ...held, status: 900 }],
      false,
      [1],
      0,
    ],
    [
      'assignPickingGroupTaskOwner',
      'leaves alone what is picked in parts',
      [{ ...held, plQty: 40, totalQty: 100 }],
      false,
      [],
      0,
    ],
    [
      'assignPickingGroupTaskOwner',
      'minds whole pallets',
      [{ ...held, plQty: 40, totalQty: 80 }],
      true,
      [],
      1,
    ],
    [
      'assignPickingGroupTaskOwner',
      'minds whole pallets of a weight',
      [{ ...held, plQty: 3.6, totalQty: 10.8 }],
      true,
      [],
      1,
    ],
    ['assignPickingGroupTaskOwner', 'takes nothing in the first phase', [phaseOne], false, [], 0],
    ['assignPickingGroupTaskOwner', 'takes over in the second', [{ ...held, ...phaseTwo }], false, [1], 0],
    [
      'assignPickingTaskOwner',
      'says nothing in the first phase',
      [{ ...held, ...phaseOne }],
      undefined,
      [],
      0,
    ],
    ['assignPickingTaskOwner', 'takes over in the second', [{ ...held, ...phaseTwo }], undefined, [1], 0],
    ['validatePickingTaskOwner', 'names the obstacle', [held], ANOTHER, [], 0],
    ['validatePickingTaskOwner', 'takes over in either phase', [{ ...held, ...phaseOne }], null, [1], 0],
    ['forbidOtherAssignedUsers', 'takes his own again', [own], true, [1], 0],
    ['forbidOtherAssignedUsers', 'stops at a colleague', [held], false, [], 1],
    ['checkOtherAssignedUsers', 'asks for nothing that is free', [phaseTwo, own], true, [], 0],
    ['checkOtherAssignedUsers', 'asks before he takes over', [{ ...held, ...phaseTwo }], false, [], 0],
  ])('%s %s', async (operation, _, facts, result, taken, told) => {
    const acquired: number[] = [];
    const talk = new WarehouseTalk('W1', {
      [`${SERVICE}:acquireTask`]: ({ taskDetailId }: { taskDetailId: number }) =>
        void acquired.push(taskDetailId),
      // He leaves it to the colleague.
      'Runtime.pub.art.service:showBasicConfirm': true,
    });
    const list = details(...facts);
    // The operations read their details under different names, so one list is passed under each of
    // them.
    const body = {
      groupedTaskDetail: groupOf(list),
      pickedTaskDetail: list[0],
      taskDetail: list[0],
      taskDetailList: list,
      loginName: 'm.berger',
    };
    const answer = await talk.flowService.doInvocation(`${SERVICE}:${operation}`, new FlowMessage(), body);
    expect([answer, acquired, talk.toasts.length]).toEqual([result, taken, told]);
    // Taking a detail must also show in the record the terminal holds, not just on the server; ids
    // start at 1, hence the shift.
    for (const id of taken) expect(list[id - 1]).toMatchObject(own);
  });
});
