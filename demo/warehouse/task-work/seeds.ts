/*
 * Fills a new warehouse with preferences and task lines from one compact table. seedTaskWork takes
 * each entry of work in turn, stores its preference, then unfolds every tuple of every task into a
 * full line: goods and defaults first, then whatever fragments the tuple ends with. The table is
 * shared by all warehouses, so ids are drawn and goods are cloned for each. The locations must be
 * there beforehand, as the pick sequence is read off their order.
 */
import type { TaskPreference } from '@projects/warehouse/records';
import type { Warehouse } from '../warehouse';
import { statusOf, zoneOf, type Kind, type TaskLine } from './rules';

/**
 * The tasks that wait when the server starts. Both warehouses have the same ones: in W1 they are meant for l.chen,
 * in W2 for m.berger. The page of the phone shell's stand-in tells what to scan.
 */

const ITEMS = {
  peas: { itemCode: 'T-100', itemName: 'Peas 1 kg', csQty: 12, barcodes: [{ barcode: '4000100' }] },
  corn: { itemCode: 'T-200', itemName: 'Sweet corn 2.5 kg', csQty: 10 },
  dumplings: { itemCode: 'T-300', itemName: '水饺 500 g' },
};

const item = { verifyItem: 1 };
const location = { verifyLocation: 1 };
const quantity = { verifyQuantity: 1 };
/**
 * Spread before a line's fragments, so a check stays at 0 unless a fragment such as item sets it
 * to 1.
 */
const nothing = { verifyItem: 0, verifyLocation: 0, verifyQuantity: 0, verifyLpn: 0, verifyCartPos: 0 };

/**
 * The number becomes both totalQty and fromQty. The objects at the end may set any field of the
 * line, and where two set the same one, the later wins.
 */
type LineSeed = [
  goods: keyof typeof ITEMS,
  eaches: number,
  from: string,
  to: string,
  ...rest: Partial<TaskLine>[],
];

/**
 * Has no id, because each warehouse draws its own when the preference is stored.
 */
interface WorkSeed extends Omit<TaskPreference, 'id'> {
  taskType: string;
  internalTaskType: Kind;
  tasks: Record<string, LineSeed[]>;
}

/**
 * Without a cart code the line has only a position, and groupsOnCart does not find it.
 */
const at = (pickingCartPos: string, pickingCartCode?: string) => ({ pickingCartPos, pickingCartCode });
/**
 * For a line whose goods are on their way: picked(24) replaces the usual 24 and 0 by 0 and 24,
 * from which statusOf derives PICKED.
 */
const picked = (eaches: number) => ({ fromQty: 0, toQty: eaches });

const work: WorkSeed[] = [
  {
    name: 'By task',
    taskType: 'PICK',
    internalTaskType: 'SHIPMENT',
    taskInitMethod: 'TASK_CODE',
    pickMethod: 'ORDER',
    tasks: {
      PK1001: [
        ['peas', 24, 'A-02-01', 'SHIP-01', item, location, quantity],
        ['corn', 25, 'A-02-02', 'SHIP-01', location],
        ['dumplings', 8, 'B-01-01', 'SHIP-01'],
      ],
      PK1002: [['peas', 48, 'A-02-03', 'SHIP-02', { verifyLpn: 1, fromLPN: 'LPN7001' }]],
      PK1003: [['corn', 10, 'A-02-02', 'SHIP-02', { assignedUser: 'k.olsen' }]],
    },
  },
  {
    name: 'Distribute',
    taskType: 'SHARE',
    internalTaskType: 'SHIPMENT',
    taskInitMethod: 'TASK_CODE',
    pickMethod: 'DISTRIBUTE',
    tasks: {
      PK2001: [
        ['peas', 6, 'A-02-01', 'SHIP-01', at('1')],
        ['corn', 4, 'A-02-02', 'SHIP-01', at('1')],
        ['peas', 3, 'A-02-01', 'SHIP-02', at('2')],
      ],
    },
  },
  {
    name: 'By cart',
    taskType: 'CART_PICK',
    internalTaskType: 'SHIPMENT',
    taskInitMethod: 'CART_CODE',
    pickMethod: 'GROUP',
    tasks: {
      PK3001: [
        ['peas', 5, 'A-02-01', 'SHIP-01', at('1', 'CART01')],
        ['corn', 10, 'A-02-02', 'SHIP-01', at('1', 'CART01'), item, quantity],
      ],
      PK3002: [['peas', 7, 'A-02-01', 'SHIP-01', at('2', 'CART01')]],
    },
  },
  {
    name: 'By task',
    taskType: 'PUTAWAY',
    internalTaskType: 'RECEIPT',
    taskInitMethod: 'TASK_CODE',
    tasks: {
      PA4001: [
        ['peas', 36, 'RECV-01', 'B-03-01', item, location],
        ['dumplings', 20, 'RECV-01', 'B-03-02'],
      ],
    },
  },
  {
    name: 'By cart',
    taskType: 'CART_PUTAWAY',
    internalTaskType: 'RECEIPT',
    taskInitMethod: 'CART_CODE',
    pickMethod: 'GROUP',
    tasks: {
      PA4101: [
        ['peas', 4, 'RECV-01', 'B-03-01', at('1', 'CART02')],
        ['peas', 6, 'RECV-01', 'B-03-01', at('2', 'CART02')],
        ['corn', 10, 'RECV-01', 'B-03-03', at('3', 'CART02'), item, quantity],
      ],
    },
  },
  {
    name: 'By cart, item first',
    taskType: 'RETURNS',
    internalTaskType: 'RECEIPT',
    taskInitMethod: 'CART_CODE',
    taskDirectedMethod: 'USER',
    tasks: {
      PA4201: [
        ['peas', 2, 'RECV-01', 'B-03-01', at('1', 'CART03')],
        ['corn', 3, 'RECV-01', 'B-03-03', at('2', 'CART03')],
      ],
    },
  },
  {
    name: 'Pick and put away',
    taskType: 'REPLENISH',
    internalTaskType: 'REPLENISHMENT',
    replenishmentMethod: 'DIRECT',
    tasks: {
      RP5001: [
        ['corn', 20, 'C-02-03', 'A-02-02'],
        ['peas', 48, 'C-01-03', 'A-02-01', location],
      ],
      RP5002: [['peas', 24, 'C-01-03', 'A-02-01', location, picked(24)]],
    },
  },
  {
    name: 'Relay',
    taskType: 'RELAY',
    internalTaskType: 'REPLENISHMENT',
    replenishmentMethod: 'RELAY',
    allowBuildLPN: 1,
    tasks: {
      RP6001: [['peas', 36, 'C-01-03', 'A-02-01', location]],
      RP6002: [['corn', 30, 'C-02-03', 'A-02-02', location, picked(30), { currentLPN: 'LPN6002' }]],
    },
  },
];

/**
 * Run it once per warehouse: it only appends, so a second run would add the same tasks again under
 * new ids.
 */
export function seedTaskWork(warehouse: Warehouse): void {
  const { code, taskWork } = warehouse;
  // A Set keeps the order of insertion, so the index serves as pickSeq: the first location gets 0,
  // and one that is not in the set gets -1.
  const way = [...warehouse.locations];
  // Taking the tasks off here keeps them out of the stored preference.
  for (const { tasks, ...preference } of work) {
    const { taskType, internalTaskType, taskInitMethod } = preference;
    // The lists of carts and of putaway tasks start with the operator's own.
    const isAssigned = internalTaskType === 'RECEIPT' || taskInitMethod === 'CART_CODE';
    taskWork.preferences.push({ id: warehouse.nextId(), ...preference });

    for (const [taskCode, lines] of Object.entries(tasks)) {
      // Built outside the inner loop, so that all lines of a task have one taskId.
      const header = {
        taskId: warehouse.nextId(),
        taskCode,
        taskType,
        internalTaskType,
        warehouseCode: code,
      };
      for (const [goods, totalQty, fromLoc, toLoc, ...rest] of lines) {
        // Later spreads win, so the fragments must come last: the assignedUser in PK1003's
        // fragment replaces the undefined above it. The status is left out because the fragments
        // may still change the quantities it depends on.
        const line: Omit<TaskLine, 'status'> = {
          id: warehouse.nextId(),
          ...header,
          companyCode: 'GREEN',
          ...structuredClone(ITEMS[goods]),
          totalQty,
          fromQty: totalQty,
          toQty: 0,
          fromLoc,
          fromZone: zoneOf(fromLoc),
          toLoc,
          toZone: zoneOf(toLoc),
          pickSeq: way.indexOf(fromLoc),
          assignedUser: isAssigned ? { W1: 'l.chen', W2: 'm.berger' }[code] : undefined,
          ...nothing,
          ...Object.assign({}, ...rest),
        };
        taskWork.lines.push({ ...line, status: statusOf(line) });
      }
    }
  }
}
