/*
 * Defines the lists of open tasks and open carts. Two builders fix the shape of a table, and each
 * list passes in the location and zone columns it shows, either those the goods come from or those
 * they go to.
 */
import type { Column, ListTableDef, ListTables } from '../list-table-def';

// Which task and where stand in the first line of a row; who and the zone below them.

const fromLoc: Column = { field: 'fromLoc', header: 'From location', cell: 'codes' };
const fromZone: Column = { field: 'fromZone', header: 'From zone' };
const toLoc: Column = { field: 'toLoc', header: 'To location', cell: 'codes' };
const toZone: Column = { field: 'toZone', header: 'To Zone' };

/**
 * The lower columns span 2 + 1 under three upper ones. With the status hidden, closeGaps has room
 * for two, so the user shrinks to min(2, 2 - 1) = 1 and the zone keeps 1. The passed columns are
 * copied, so sorting and spans stay out of the shared constants.
 */
const tasks = (statusHeader: string, location: Column, zone: Column): ListTableDef => ({
  tapSelects: true,
  columns: [
    { field: 'code', header: 'Task code', cell: 'code', sorts: true },
    { field: 'status', header: statusHeader, cell: 'finished', width: 104, sorts: true },
    { field: 'assignedUser', header: 'Assigned user', below: 2, sorts: true },
    { ...location, share: 1.35, sorts: true },
    { ...zone, below: 1 },
  ],
});

/**
 * Unlike in a task table, the zone stands in the first line here and no column sorts.
 */
const carts = (location: Column, zone: Column): ListTableDef => ({
  tapSelects: true,
  columns: [
    { field: 'pickingCartCode', header: 'Cart Code', cell: 'code' },
    { ...location, share: 1.35 },
    zone,
  ],
});

export const openWorkTables: ListTables = {
  'VelkorNextHandset.KVR.list:PutawayOpenTaskList': tasks('Status', toLoc, toZone),
  'VelkorNextHandset.KVR.list:PickingOpenTaskList': tasks('Task status', fromLoc, fromZone),
  'VelkorNextHandset.KVR.list:PickingOpenCartTaskList': carts(toLoc, toZone),
  'VelkorNextHandset.KVR.list:PutawayOpenCartTaskList': carts(fromLoc, fromZone),
  'VelkorNextHandset.KVR.list:ReplenishmentOpenTaskList': tasks('Status', fromLoc, fromZone),
  'VelkorNextHandset.KVR.list:ReplenishmentPutawayOpenTaskList': {
    ...tasks('Task status', toLoc, { ...toZone, header: 'To zone' }),
    scrollPanel: true,
  },
};
