/*
 * Gathers the page classes of this folder into one array, so that an importer gets them all by a
 * single name.
 */
import { ItemAttributePage } from './item-attribute-page';
import { ItemQuantityPage } from './item-quantity-page';
import { ItemUnitOfMeasurePage } from './item-unit-of-measure-page';
import { ReceivingCartPage } from './receiving-cart-page';
import { ReceivingParentLPNPage } from './receiving-parent-lpn-page';

export const taskReceivingPages = [
  ItemAttributePage,
  ItemQuantityPage,
  ItemUnitOfMeasurePage,
  ReceivingCartPage,
  ReceivingParentLPNPage,
];
