import type { OfflineCart } from '@/records/cart';
import { clearOfflineCartsForStores, deleteOfflineCart, getOfflineStoreCarts, saveOfflineCart } from './offline-carts';

const line = (id: string, quantity: number, price: number) => ({ id, variant_id: 1, quantity, price });
const cart = (id: string, items: object[], customerId?: number) =>
  ({ id, store_id: 7, title: id, items, customer: customerId && { id: customerId } }) as unknown as OfflineCart;

afterEach(() => clearOfflineCartsForStores([7, 8]));

test('changes made at the same moment all take effect', async () => {
  await Promise.all(['a', 'b', 'c'].map((id) => saveOfflineCart(cart(id, [line('1', 2, 0.1)]), 7)));
  await Promise.all([deleteOfflineCart(7, 'a'), saveOfflineCart(cart('d', []), 8), deleteOfflineCart(7, 'c')]);
  const carts = await getOfflineStoreCarts(7);
  expect(carts).toMatchObject([{ id: 'b', quantity: 2, total_price: 0.2 }]);
  expect(await getOfflineStoreCarts(8)).toHaveLength(1);
});

test('a customer has one cart in a store', async () => {
  await saveOfflineCart(cart('first', [line('1', 1, 100)], 5), 7);
  const joined = await saveOfflineCart(cart('second', [line('2', 3, 10)], 5), 7);
  expect(joined).toMatchObject({ id: 'first', title: 'second', quantity: 4, total_price: 130 });
  expect(await getOfflineStoreCarts(7)).toHaveLength(1);
});

test('only the carts of the stores named are cleared, and no store means no cart', async () => {
  await Promise.all([saveOfflineCart(cart('a', []), 7), saveOfflineCart(cart('b', []), 8)]);
  await clearOfflineCartsForStores(['7', 0, -3, 'x']);
  expect([await getOfflineStoreCarts(7), (await getOfflineStoreCarts(8)).length]).toEqual([[], 1]);
  expect(await saveOfflineCart(cart('c', []), 0)).toMatchObject({ id: 'c' });
  expect(await getOfflineStoreCarts(0)).toEqual([]);
});
