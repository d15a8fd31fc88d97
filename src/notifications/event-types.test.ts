/*
 * Checks both label functions on one table: a type without a dot, with one dot, with underscores,
 * and with two dots.
 */
import { toReadableLabel, toShortLabel } from './event-types';

test.each([
  ['sale.created', 'Sale: Created', 'Created'],
  ['low_stock', 'Low Stock', 'Low Stock'],
  ['inventory.out_of_stock', 'Inventory: Out Of Stock', 'Out Of Stock'],
  ['wallet.withdrawal.paid', 'Wallet: Withdrawal Paid', 'Withdrawal Paid'],
])('%s has the long label "%s" and the short one "%s"', (type, readable, short) => {
  expect([toReadableLabel(type), toShortLabel(type)]).toEqual([readable, short]);
});
