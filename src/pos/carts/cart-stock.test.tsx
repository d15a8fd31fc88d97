import { Text } from 'react-native';
import { AppButton } from '@/design/button';
import type { CartLine } from '@/records/cart';
import { createBackend, openPage } from '@/testing/open-page';
import { syncOfflineCartQuantitiesWithInventory } from './cart-stock';
import { clearOfflineCartsForStores, getOfflineStoreCarts, saveOfflineCart } from './offline-carts';
import { useCart } from './use-cart';
import { useSyncCartWithVariants } from './use-store-carts';

const STORE = 101;

const line = (variant_id: number, quantity: number, more: Partial<CartLine> = {}) =>
  ({ id: `${variant_id}`, variant_id, quantity, available_qty: quantity, price: 8.7, ...more }) as CartLine;

const keep = (items: CartLine[]) =>
  saveOfflineCart({ id: 'cart-1', title: '', store_id: STORE, items, quantity: 0, total_price: 0 } as never, STORE);

test.each<[string, Partial<CartLine>, free: number, expected: Partial<CartLine> | null, reserved?: number]>([
  ['more than there is', { quantity: 5 }, 3, { quantity: 3, available_qty: 3, total_price: 26.1 }],
  ['more than there is, of several prices', { quantity: 5, total_price: 40 }, 4, { quantity: 4, total_price: 32 }],
  ['nothing left', { quantity: 5 }, 0, { quantity: 0, total_price: 0 }],
  ['enough, with a total of its own', { quantity: 3, total_price: 20 }, 3, null],
  ['cut before, and more has come', { quantity: 3, variant: { id: 7, quantity: 3 } }, 9, { quantity: 3 }],
  ['cut before, fewer wanted since, and some were sold', { quantity: 2, variant: { id: 7, quantity: 5 } }, 4, null],
  [
    'two of five free, one reserved, one owed',
    { quantity: 7, available_qty: 6, qty_from_reserved: 1, backordered_qty: 1 },
    2,
    { quantity: 4, available_qty: 3, qty_from_reserved: 1, backordered_qty: 1, total_price: 34.8 },
  ],
  ['all free, one reserved', { quantity: 3, available_qty: 3, qty_from_reserved: 1, total_price: 20 }, 2, null],
  [
    'the reserved ones were handed over, and more has come',
    { quantity: 15, available_qty: 15, qty_from_reserved: 2, total_price: 120 },
    43,
    { quantity: 15, available_qty: 15, qty_from_reserved: 0, stock_available_qty: 43, total_price: 120 },
    0,
  ],
  [
    'the reserved ones were handed over, and one that was owed is there',
    { quantity: 6, available_qty: 5, qty_from_reserved: 2, backordered_qty: 1 },
    4,
    { quantity: 5, available_qty: 4, qty_from_reserved: 0, backordered_qty: 1, total_price: 43.5 },
    0,
  ],
])('a line is fitted to the stock: %s', async (_, given, free, expected, reserved = 1) => {
  await keep([line(7, given.quantity ?? 0, given), line(8, 2)]);
  const before = await getOfflineStoreCarts(STORE);
  const sync = () => syncOfflineCartQuantitiesWithInventory(STORE, 'cart-1', new Map([[7, { free, reserved }]]));
  expect(await sync()).toBe(expected !== null);
  const [cart] = await getOfflineStoreCarts(STORE);
  if (expected) expect(cart?.items).toMatchObject([expected, { quantity: 2 }]);
  else expect(cart).toEqual(before[0]);
  expect(await sync()).toBe(false);
  await clearOfflineCartsForStores([STORE]);
});

function Carts() {
  const { carts } = useCart();
  const sync = useSyncCartWithVariants(STORE);
  return (
    <>
      <AppButton onPress={() => sync.mutate('cart-1')}>Check</AppButton>
      <Text>{`${sync.status}: ${carts.flatMap(({ items }) => items.map(({ quantity }) => quantity)).join()}`}</Text>
    </>
  );
}

test('a product that is gone empties its own line only; without an answer nothing changes', async () => {
  const backend = createBackend();
  const { press, see, restart } = await openPage(Carts, { as: 'cashier', backend });
  await keep([line(30_001, 1), line(39_999, 2)]);
  await restart();
  await see('idle: 1,2');
  const fail = (times: number) =>
    backend.setFaults([{ path: '/stores/*/inventory/variants/30001/', status: 500, times }]);
  fail(2);
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  await press('Check');
  await see('error: 1,2');
  fail(1);
  await press('Check');
  await see('success: 1,0');
});
