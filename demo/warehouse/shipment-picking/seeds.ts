import type { PickingTaskDetail } from '@projects/warehouse/records';
import { range } from 'es-toolkit';
import { COMPLETED, OPEN } from '../status';
import type { Warehouse } from '../warehouse';

/**
 * What is to leave Cold Store North (W1) when the server starts. Nothing is to be picked in the other warehouse.
 *
 * Fjord Seafood:
 * - Load 5001. S1001 is a plain order. S1002 is two pallets and three cases, which can be picked apart. S1003 wants
 *   the serial numbers of five loggers, out of DL-01 to DL-09.
 * - Load 5002. S1004 goes by way of a transit location, T-01 to T-03. A colleague holds the cod of S1005. S1006 is done.
 *
 * Green Valley:
 * - Load 5003. S2001 and S2002 both want butter, which the load picks in one go.
 * - Load 5900. S2900 is the season's order, 500 lines of 100 items.
 */

export const companyNames: Record<string, string> = { FJORD: 'Fjord Seafood', GREEN: 'Green Valley' };

type Item = Pick<PickingTaskDetail, 'itemCode'> & Partial<PickingTaskDetail>;
type Line = [item: Item, totalQty: number, more?: Partial<PickingTaskDetail>];

const cod = {
  itemCode: 'A-10442',
  itemName: 'Cod fillet 5 kg',
  lot: '20261012',
  attribute1: '030471',
  fromLoc: 'A-01-01',
  csQty: 12,
  plQty: 120,
};
const salmon = { itemCode: 'A-10443', itemName: 'Salmon side', lot: '20261020', fromLoc: 'A-01-02' };
const squid = {
  itemCode: 'B-20901',
  itemName: 'Squid rings 2.5 kg',
  lot: '20260930',
  fromLoc: 'A-02-01',
  csQty: 6,
  plQty: 180,
  twoPhaseFlag: '1',
};
const logger = { itemCode: 'E-50002', itemName: 'Data logger', fromLoc: 'D-01-02', trackSerialNum: 3 };
const butter = {
  itemCode: 'D-40001',
  itemName: 'Butter 250 g',
  lot: '20261104',
  fromLoc: 'B-02-01',
  csQty: 12,
  plQty: 48,
};
const yoghurt = {
  itemCode: 'D-40002',
  itemName: '酸奶 500 g',
  lot: 'Y-7',
  fromLoc: 'B-02-02',
  csQty: 12,
  mpQty: 4,
};

const season = (places: string[]): Line[] =>
  range(500).map(line => {
    const number = line % 100;
    const fromLoc = places[number % places.length];
    return [
      { itemCode: `S-${90000 + number}`, itemName: `Frozen vegetables ${number + 1}`, fromLoc, csQty: 8 },
      8,
    ];
  });

const consignees = [
  { shipTo: 'HARBOUR', shipToName: 'Harbour Market', shipToAddress1: '12 Quay Street' },
  { shipTo: 'LOTUS', shipToName: '莲花超市', shipToAddress1: '东港路 88 号' },
];

interface LoadSeed {
  loadId: number;
  companyCode: string;
  trailerPlate: string;
  dock: string;
  shipments: Record<string, Line[]>;
}

const loads = (places: string[]): LoadSeed[] => [
  {
    loadId: 5001,
    companyCode: 'FJORD',
    trailerPlate: 'HB-KT 481',
    dock: 'D1',
    shipments: {
      S1001: [
        [cod, 24],
        [salmon, 7],
        [cod, 12],
      ],
      S1002: [
        [cod, 120],
        [cod, 156],
      ],
      S1003: [
        [logger, 2],
        [logger, 3],
      ],
    },
  },
  {
    loadId: 5002,
    companyCode: 'FJORD',
    trailerPlate: '沪A·D2086',
    dock: 'D2',
    shipments: {
      S1004: [
        [squid, 12],
        [squid, 18],
      ],
      S1005: [
        [cod, 48, { assignedUser: 'k.novak' }],
        [salmon, 3],
      ],
      S1006: [[salmon, 5, { fromQty: 0, status: COMPLETED }]],
    },
  },
  {
    loadId: 5003,
    companyCode: 'GREEN',
    trailerPlate: 'HB-GV 17',
    dock: 'D3',
    shipments: {
      S2001: [
        [butter, 24],
        [yoghurt, 20],
      ],
      S2002: [[butter, 12]],
    },
  },
  {
    loadId: 5900,
    companyCode: 'GREEN',
    trailerPlate: 'HB-GV 90',
    dock: 'D4',
    shipments: { S2900: season(places) },
  },
];

export function seedShipmentPicking(warehouse: Warehouse): void {
  if (warehouse.code !== 'W1') return;
  const { details, transitLocations, serialNumbers } = warehouse.shipmentPicking;
  for (const bay of range(1, 4)) transitLocations.add(`T-0${bay}`);
  serialNumbers.set(logger.itemCode, new Set(range(1, 10).map(number => `DL-0${number}`)));

  for (const { shipments, ...load } of loads([...warehouse.locations]))
    for (const [index, [referenceCode, lines]] of Object.entries(shipments).entries())
      for (const [item, totalQty, more] of lines)
        details.push({
          id: warehouse.nextId(),
          status: OPEN,
          twoPhaseFlag: '0',
          fromQty: totalQty,
          totalQty,
          ...item,
          ...more,
          ...load,
          ...consignees[index % consignees.length],
          referenceCode,
          waveId: 1,
          serialNumbers: [],
        });
}
