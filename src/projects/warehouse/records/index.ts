/**
 * The warehouse server's records, under the server's own field names.
 *
 * Quantities are counted in eaches unless a field says otherwise. `csQty`, `mpQty` and `plQty` are the eaches of one
 * case, middle pack and pallet; 0 or absent means that the item has no such unit. The server may send more fields
 * than these, and they travel along untouched.
 */
export type * from './basics';
export type * from './inventory';
export type * from './putaway';
export type * from './receiving';
export type * from './serial-numbers';
export type * from './shipment-picking';
export type * from './sign-in';
export type * from './task-work';
