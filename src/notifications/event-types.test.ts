import { toReadableLabel, toShortLabel } from './event-types';

test.each([
  ['sale.created', 'Sale: Created', 'Created'],
  ['low_stock', 'Low Stock', 'Low Stock'],
  ['inventory.out_of_stock', 'Inventory: Out Of Stock', 'Out Of Stock'],
  ['wallet.withdrawal.paid', 'Wallet: Withdrawal Paid', 'Withdrawal Paid'],
])('%s reads "%s", and "%s" beside others of its kind', (type, readable, short) => {
  expect([toReadableLabel(type), toShortLabel(type)]).toEqual([readable, short]);
});
