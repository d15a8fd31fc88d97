import type { CartLine } from '@/records/cart';
import { syncOfflineCartQuantitiesWithInventory } from './cart-stock';
import { clearOfflineCartsForStores, getOfflineStoreCarts, saveOfflineCart } from './offline-carts';

const STORE = 101;

const line = (variant_id: number, quantity: number, more: Partial<CartLine> = {}) =>
  ({ id: `${variant_id}`, variant_id, quantity, available_qty: quantity, price: 8.7, ...more }) as CartLine;

test.each<[string, Partial<CartLine>, free: number, expected: Partial<CartLine> | null]>([
  ['more than there is', { quantity: 5 }, 3, { quantity: 3, available_qty: 3, total_price: 26.1 }],
  ['nothing left', { quantity: 5 }, 0, { quantity: 0, total_price: 0 }],
  ['enough, with a total of its own', { quantity: 3, total_price: 20 }, 3, null],
  [
    'three free ones, one reserved and one that is owed',
    { quantity: 5, available_qty: 4, qty_from_reserved: 1, backordered_qty: 1 },
    2,
    { quantity: 4, available_qty: 3, qty_from_reserved: 1, backordered_qty: 1, total_price: 34.8 },
  ],
])('a line is cut to the stock: %s', async (_, given, free, expected) => {
  const items = [line(7, given.quantity ?? 0, given), line(8, 2)];
  await saveOfflineCart({ id: 'cart-1', title: '', store_id: STORE, items } as never, STORE);
  const before = await getOfflineStoreCarts(STORE);
  const sync = () => syncOfflineCartQuantitiesWithInventory(STORE, 'cart-1', new Map([[7, free]]));
  expect(await sync()).toHaveLength(expected ? 1 : 0);
  const [cart] = await getOfflineStoreCarts(STORE);
  if (expected) expect(cart?.items).toMatchObject([expected, { quantity: 2 }]);
  else expect(cart).toEqual(before[0]);
  expect(await sync()).toEqual([]);
  await clearOfflineCartsForStores([STORE]);
});
