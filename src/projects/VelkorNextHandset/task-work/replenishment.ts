import { always, choose, loop, type Step, type Work } from '@core/flow/steps';
import { sortBy, uniqBy } from 'es-toolkit';
import {
  confirmOnCart,
  readBarcodes,
  refreshLine,
  replenishmentPick,
  replenishmentPutaway,
} from '../../warehouse/booking/task-lines';
import { page } from '../../warehouse/contracts/page-contracts';
import type { TaskDetail } from '../../warehouse/records';
import { asksToVerify, waitsInHand } from '../../warehouse/records/task-work';
import { choosePreference, type PreferencePayload } from '../../warehouse/steps/choose-preference';
import type { FlowTools } from '../../warehouse/steps/flow-tools';
import { flow } from '../../warehouse/steps/project-flow';
import { chooseTask } from './choose-work';
import { hasPage, readLines, verifyOrTakeAll, workLines, type LinesPayload } from './work-lines';

type Payload = PreferencePayload<'replenishment'> &
  LinesPayload & {
    LPN?: string;
    /** The code that names the lines at hand. */
    initCode: string;
    nextStep?: { value: string };
  };
type Steps = Step<Payload, FlowTools>[];

/** In a relay one operator picks and another puts away. */
const isRelay = (p: Payload) => p.replenishmentPref.replenishmentMethod === 'RELAY';
const buildsLpn = (p: Payload) => isRelay(p) && Number(p.replenishmentPref.allowBuildLPN) === 1;

const confirmation = (p: Payload) => ({
  prefId: p.replenishmentPref.id,
  qty: p.detailQuantity,
  id: String(p.currentTaskDetail.id),
  lpn: p.LPN,
});
const putaway = (p: Payload) => replenishmentPutaway(p.currentTaskDetail, confirmation(p));

/** Beside a pallet lie cartons of the whole task. Nobody waits for this, and it takes one connection at a time. */
async function learnBarcodes(
  { currentTaskDetail, currentTaskDetailList }: Payload,
  { lasting }: FlowTools,
): Promise<void> {
  // Those of the goods in his hand first.
  for (const line of uniqBy([currentTaskDetail, ...currentTaskDetailList], ({ itemCode }) => itemCode))
    await readBarcodes(lasting, line).then(
      () => (line.barcodes ??= []),
      () => undefined,
    );
}

/** When less is left than was to go onto the LPN, the operator first sees how much: on the line's page, or in the list. */
async function stillFits(p: Payload, tools: FlowTools): Promise<boolean> {
  const { fromQty = 0 } = await refreshLine(tools, replenishmentPick(p.currentTaskDetail, confirmation(p)));
  const fits = fromQty >= p.detailQuantity;
  p.isLineLeft = !fits && !asksToVerify(p.currentTaskDetail);
  return fits;
}

/** In the order of the way through the warehouse; lines without a place on it come last. */
const alongTheWay = (lines: TaskDetail[]) =>
  sortBy(lines, [
    line => line.pickSeq ?? Infinity,
    line => Number(line.fromLoc == null),
    line => line.fromLoc,
  ]);

const readTask = readLines<Payload>(async (p, { base, inHand }) => {
  const lines = await base.queryTaskDetailList({ taskCode: p.currentTaskCode! });
  return alongTheWay(lines ?? []).map(line => ({
    ...line,
    get inHand() {
      // What a colleague has put away is no longer in the hand.
      return Math.min(inHand(this.id), this.toQty ?? 0);
    },
  }));
});

const hasPutawayPage = (line: TaskDetail) => hasPage('PutawayVerificationPage', line);

const putAwayWhatWasPicked: Steps = [
  verifyOrTakeAll<Payload>(
    'Replenishment_4_5_3_6_2_1_1',
    'PutawayVerificationPage',
    async (p, tools) => !!(await refreshLine(tools, putaway(p))).inHand,
    p => p.currentTaskDetail.inHand!,
  ),
  (p, tools) => confirmOnCart(tools, putaway(p)),
];

/** A pick adds to what there is to put away: after it nobody could tell what has become of a putaway left by Back. */
const settlePutaway = (p: Payload, { afresh }: FlowTools) =>
  afresh(
    async () => undefined,
    () => putaway(p).about,
  );

const offerPutaway: Steps = [
  async (p, tools) => {
    const line = p.currentTaskDetail;
    const quantity = line.inHand!;
    p.nextStep = await tools.handset.choosePickOrPutaway({ line, quantity, hasPage: hasPutawayPage(line) });
  },
  choose(p => (p.nextStep?.value === 'PUTAWAY' ? putAwayWhatWasPicked : undefined)),
];

/** Without a page, an Enter too many in the list would book goods to a place where he has not been. */
const putAwayWhatWaits = choose<Payload, FlowTools>(p => {
  const line = p.currentTaskDetail;
  if (isRelay(p) || !line.inHand) return undefined;
  return waitsInHand(line) && hasPutawayPage(line) ? putAwayWhatWasPicked : offerPutaway;
});

export const Replenishment = flow<Payload>(() => [
  choosePreference('replenishment', 'Replenishment_3_2'),
  loop('Replenishment_4', always, [
    chooseTask<Payload>('Replenishment_4_1', 'ReplenishmentTaskListPage', p => p.replenishmentPref),
    // The operator may have gone back and chosen a preference that builds none.
    p => (p.LPN = undefined),
    readTask,
    workLines<Payload>('Replenishment_4_5', {
      read: readTask,
      open: 'fromQty',
      list: 'ReplenishmentTaskDetailListPage',
      verification: 'PickingVerificationPage',
      asksFirst: (p, line) => buildsLpn(p) || (!isRelay(p) && line.inHand),
      // Whoever still has picked goods in his hands finds their line in the list: to choose it is to put them away.
      isUnfinished: (p, line) => !isRelay(p) && waitsInHand(line),
      chosen: [putAwayWhatWaits],
      before: [
        choose(p =>
          buildsLpn(p)
            ? [
                (p, tools) => void learnBarcodes(p, tools),
                page('Replenishment_4_5_3_2_1', 'VelkorNextHandset.KVR.page:LPNPage', {
                  body: ['currentTaskDetailList'],
                  take: ['LPN'],
                  readAgain: stillFits,
                }),
              ]
            : [settlePutaway],
        ),
      ],
      booking: p => replenishmentPick(p.currentTaskDetail, confirmation(p)),
      after: [
        choose(p => (p.confirmedQty && !isRelay(p) && p.currentTaskDetail.inHand ? offerPutaway : undefined)),
      ],
    }),
  ]),
]);

/** Whoever starts a putaway may have settled the preference already. */
const preferenceUnlessGiven = (step: string) =>
  choose<Payload, FlowTools>(p =>
    p.replenishmentPref ? undefined : [choosePreference('replenishment', step)],
  );

const putAwayLines = (step: string, read: Work<Payload, FlowTools>) =>
  workLines<Payload>(step, {
    read,
    open: 'toQty',
    list: 'PutawayTaskDetailListPage',
    verification: 'PutawayVerificationPage',
    booking: putaway,
  });

export const ReplenishmentPutaway = flow<Payload>(() => [
  preferenceUnlessGiven('ReplenishmentPutaway_1_3_2'),
  loop('ReplenishmentPutaway_2', always, [
    chooseTask<Payload>(
      'ReplenishmentPutaway_2_1',
      'ReplenishmentPutawayTaskListPage',
      p => p.replenishmentPref,
    ),
    readTask,
    putAwayLines('ReplenishmentPutaway_2_5', readTask),
  ]),
]);

/** One step, whichever of the two codes it asks for. */
const ASK = 'ReplenishmentPutawayByTaskCode_2_1_1_1';

/** Of a pallet that exists, the server knows best. */
const askForLpn: Steps = [page(ASK, 'VelkorNextHandset.KVR.page:LPNPage', { take: ['LPN'] })];

const askForTaskCode: Steps = [
  page(ASK, 'VelkorNextHandset.KVR.page:TaskCodePage', {
    take: (p, { taskCode }) => (p.currentTaskCode = taskCode),
  }),
];

/** Puts away the lines that a code names. The code is used up by that, so the next round asks for another. */
const linesBy = (
  code: 'LPN' | 'currentTaskCode',
  ask: Steps,
  operation: 'getReplPutawayTaskDetailByLPN' | 'getReplPutawayTaskDetailById',
): Steps => {
  const read = readLines<Payload>(({ initCode, replenishmentPref: { id: prefId } }, { base }) =>
    base[operation]({ initCode, prefId }),
  );
  const lookUp = async (p: Payload, tools: FlowTools) => {
    p.initCode = p[code]!;
    // Also when it is refused: after Back and another choice the operator must be asked again.
    p.LPN = p.currentTaskCode = undefined;
    p.currentTaskDetailList = [];
    await read(p, tools);
    // An emptied field alone would look like a scan that was lost.
    if (!p.currentTaskDetailList.some(({ toQty }) => toQty! > 0))
      await tools.stop('There is nothing to put away for this code.');
  };
  return [
    // What fails leaves him on the page that has asked. Behind a code of the starter's there is none: the next round asks.
    choose(p => (p[code] ? [(p, tools) => tools.tryTo(lookUp(p, tools))] : [...ask, lookUp])),
    putAwayLines('ReplenishmentPutawayByTaskCode_2_2', read),
  ];
};

export const ReplenishmentPutawayByTaskCode = flow<Payload>(() => [
  preferenceUnlessGiven('ReplenishmentPutawayByTaskCode_1_3_2'),
  loop('ReplenishmentPutawayByTaskCode_2', always, [
    choose(p =>
      buildsLpn(p)
        ? linesBy('LPN', askForLpn, 'getReplPutawayTaskDetailByLPN')
        : linesBy('currentTaskCode', askForTaskCode, 'getReplPutawayTaskDetailById'),
    ),
  ]),
]);
