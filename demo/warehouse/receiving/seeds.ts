import type { CheckInPreference, ReceiptDetail } from '@projects/warehouse/records';
import { roundQuantity } from '@projects/warehouse/records/quantities';
import { COMPLETED, OPEN } from '../status';
import type { Warehouse } from '../warehouse';

/**
 * What is to be received in the demo warehouses when the server starts.
 *
 * Cold Store North (W1), where goods are received in the one usual way:
 * - R1000 came yesterday and is all in. Its containers wait at the dock for their putaway: LPN1001 with its task,
 *   LPN1002 without task and without a place, LPN1003 with a task that somebody has closed already. LPN1004 stands in
 *   its place.
 * - R1001 is the truck at the door, with a line for every rule of receiving.
 * - R1002 is a parcel with a single line.
 * - R1900 is the season's order, a thousand lines long.
 *
 * 东港冷库 (W2), where the operator chooses between several ways of receiving:
 * - R2001 holds goods of two companies. Those of DONGHAI can go straight from the truck to their place.
 * - R2002 is for receiving by task: one line with a lot and serial numbers, one with cases and pallets.
 */

interface Received {
  quantity: number;
  lot: string;
  containerCode?: string;
  serialNumbers?: string[];
  putaway?: 'ordered' | 'task closed' | 'done';
}

type LineSeed = Pick<ReceiptDetail, 'companyCode' | 'itemCode' | 'itemName' | 'totalQty'> &
  Partial<ReceiptDetail> & { homeLocation?: string; received?: Received[] };

interface DockSeed {
  preferences: CheckInPreference[];
  receipts: Record<string, LineSeed[]>;
}

const yesterday: LineSeed[] = [
  {
    companyCode: 'GREEN',
    itemCode: 'D-40001',
    itemName: 'Butter 250 g',
    totalQty: 144,
    csQty: 12,
    plQty: 48,
    homeLocation: 'B-02-01',
    received: [
      { quantity: 48, lot: '20261104', containerCode: 'LPN1001', putaway: 'ordered' },
      { quantity: 48, lot: '20261104', containerCode: 'LPN1003', putaway: 'task closed' },
      { quantity: 48, lot: '20261104', containerCode: 'LPN1004', putaway: 'done' },
    ],
  },
  {
    companyCode: 'GREEN',
    itemCode: 'D-40002',
    itemName: '酸奶 500 g',
    totalQty: 24,
    csQty: 12,
    received: [{ quantity: 24, lot: 'Y-7', containerCode: 'LPN1002' }],
  },
];

const truck: LineSeed[] = [
  {
    companyCode: 'FJORD',
    itemCode: 'A-10442',
    itemName: 'Cod fillet 5 kg',
    totalQty: 300,
    csQty: 12,
    plQty: 120,
    homeLocation: 'A-01-01',
  },
  {
    companyCode: 'FJORD',
    itemCode: 'A-10443',
    itemName: 'Salmon side',
    totalQty: 96,
    homeLocation: 'A-01-02',
  },
  {
    companyCode: 'FJORD',
    itemCode: 'B-20901',
    itemName: 'Squid rings 2.5 kg',
    totalQty: 360,
    csQty: 6,
    plQty: 180,
    homeLocation: 'A-03-01',
    received: [
      { quantity: 180, lot: '20261020', putaway: 'done' },
      { quantity: 180, lot: '20261020', putaway: 'done' },
    ],
  },
  {
    companyCode: 'FJORD',
    itemCode: 'B-20817',
    itemName: '速冻虾仁 1 kg',
    totalQty: 1250,
    csQty: 10,
    plQty: 400,
    homeLocation: 'A-02-01',
    inventorySts: 'QC',
    daysToExpire: 365,
    batchActive: 1,
    batchPattern: 'N\\d{2}-\\d{4}',
    lotActive: 1,
    lotPattern: '\\d{8}',
    manufactureDateActive: 1,
    expirationDateActive: 1,
  },
  {
    companyCode: 'FJORD',
    itemCode: 'F-60010',
    itemName: '冰鲜三文鱼',
    totalQty: 200,
    csQty: 10,
    plQty: 100,
    trackQrCode: 1,
    homeLocation: 'C-01-01',
  },
  {
    companyCode: 'GREEN',
    itemCode: 'E-50001',
    itemName: 'Temperature logger',
    totalQty: 7,
    trackSerialNum: 1,
    homeLocation: 'D-01-01',
    received: [{ quantity: 2, lot: 'TL', serialNumbers: ['TL-0001', 'TL-0002'] }],
  },
  {
    companyCode: 'GREEN',
    itemCode: 'C-30015',
    itemName: 'Green peas 2.5 kg',
    totalQty: 640,
    csQty: 8,
    plQty: 200,
    homeLocation: 'B-01-01',
    received: [
      { quantity: 200, lot: '20260815', putaway: 'ordered' },
      { quantity: 200, lot: '20260815', putaway: 'ordered' },
      { quantity: 200, lot: '20260901', putaway: 'done' },
    ],
  },
];

const parcel: LineSeed[] = [
  { companyCode: 'GREEN', itemCode: 'D-40007', itemName: 'Green tea', totalQty: 50, csQty: 12 },
];

const season: LineSeed[] = Array.from({ length: 1000 }, (_, index) => ({
  companyCode: 'GREEN',
  itemCode: `S-${String(index + 1).padStart(4, '0')}`,
  itemName: `${['Spinach leaf', 'Broccoli', '毛豆', 'Sweet corn', 'Potato wedges'][index % 5]} ${1 + (index % 4)} kg`,
  totalQty: 40 * (1 + (index % 9)),
  csQty: 8,
  plQty: 80,
}));

const docks: Record<string, DockSeed> = {
  W1: {
    preferences: [{ id: 11, name: 'Receiving dock', defaultInventorySts: 'GOOD', autoAssignLPN: 1 }],
    receipts: { R1000: yesterday, R1001: truck, R1002: parcel, R1900: season },
  },
  W2: {
    preferences: [
      {
        id: 21,
        name: 'Straight to its place',
        defaultInventorySts: 'GOOD',
        useQuickCheckIn: 1,
        quickPutawayCompanies: 'DONGHAI',
        autoAssignLPN: 1,
      },
      {
        id: 22,
        name: 'Receiving dock',
        defaultInventorySts: 'GOOD',
        allowOverReceiving: 1,
        autoAssignLPN: 1,
      },
      {
        id: 23,
        name: 'Own LPN, onto a cart',
        defaultInventorySts: 'GOOD',
        autoAssignLPN: 0,
        groupPutaway: 1,
      },
      {
        id: 24,
        name: 'With a look at the place',
        defaultInventorySts: 'GOOD',
        allowQuickPutaway: 1,
        autoAssignLPN: 1,
        groupPutaway: 0,
      },
    ],
    receipts: {
      R2002: [
        {
          companyCode: 'LANTERN',
          itemCode: 'K-80001',
          itemName: 'Core thermometer',
          totalQty: 3,
          lotActive: 1,
          trackSerialNum: 1,
          homeLocation: 'D-01-02',
        },
        {
          companyCode: 'LANTERN',
          itemCode: 'K-80002',
          itemName: 'Spring rolls 1 kg',
          totalQty: 96,
          csQty: 12,
          plQty: 48,
          homeLocation: 'B-01-02',
        },
      ],
      R2001: [
        {
          companyCode: 'DONGHAI',
          itemCode: 'H-70001',
          itemName: '带鱼段 1 kg',
          totalQty: 120,
          csQty: 10,
          plQty: 50,
          homeLocation: 'A-01-01',
        },
        {
          companyCode: 'LANTERN',
          itemCode: 'H-70002',
          itemName: 'Dumplings 800 g',
          totalQty: 160,
          csQty: 8,
          plQty: 80,
          homeLocation: 'B-01-01',
        },
      ],
    },
  },
};

export function seedReceiving(warehouse: Warehouse): void {
  const { preferences, receipts } = docks[warehouse.code];
  warehouse.receiving.preferences.push(...preferences);
  for (const [receiptCode, lines] of Object.entries(receipts)) {
    const receiptId = warehouse.nextId();
    for (const line of lines) addLine(warehouse, { receiptId, receiptCode }, line);
  }
}

function addLine(
  warehouse: Warehouse,
  receipt: Pick<ReceiptDetail, 'receiptId' | 'receiptCode'>,
  { received = [], ...seed }: LineSeed,
): void {
  const line = {
    id: warehouse.nextId(),
    ...receipt,
    warehouseCode: warehouse.code,
    showEach: 1,
    csDesc: '箱',
    plDesc: '托',
    packingList: [{ unitList: [{ unitCode: 'EA' }, { unitCode: 'CS' }, { unitCode: 'PL', split: 1 }] }],
    inventoryStsList: [
      { identifier: 'GOOD', description: 'Good' },
      { identifier: 'QC', description: 'Quality check' },
      { identifier: 'DAMAGED', description: 'Damaged' },
    ],
    ...seed,
    receivedQty: 0,
    get openQty(): number {
      return Math.max(0, roundQuantity(this.totalQty - this.receivedQty));
    },
  };
  warehouse.receiving.lines.push(line);

  for (const { serialNumbers, putaway, ...goods } of received) {
    const container = warehouse.receiving.receive(
      line,
      { ...line, ...goods, fromLocation: 'RECV-01', receiptDetailId: line.id, inventorySts: 'GOOD' },
      serialNumbers,
    );
    if (putaway === 'done') container.status = COMPLETED;
    else if (putaway) warehouse.putaway.order(container).status = putaway === 'ordered' ? OPEN : COMPLETED;
  }
}
