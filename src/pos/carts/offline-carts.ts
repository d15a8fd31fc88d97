import { roundMoney } from '@/core/formats/money';
import { changeStorage, getStorage } from '@/core/storage/storage';
import type { CartLine, OfflineCart } from '@/records/cart';

/** The carts of every store, on this device only, under one key. */
const STORAGE_KEY = 'app.carts.offline.v1';

type Carts = Record<string, OfflineCart[]>;
/** Carts of earlier versions name their store and customer in other ways. */
type StoredCart = OfflineCart & { store?: number | { id?: number }; customer_id?: number };

const memberOf = (storeId: number) => `store:${storeId}`;
const nextLocalId = () => String(-(Date.now() + Math.floor(Math.random() * 1000)));
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

function normalizeItem(line: CartLine): CartLine {
  const quantity = Number(line.quantity) || 0;
  const price = Number(line.price) || 0;
  const total_price = Number(line.total_price) || roundMoney(price * quantity);
  return { ...line, id: line.id || nextLocalId(), quantity, price, total_price };
}

export function normalizeCart(cart: OfflineCart): OfflineCart {
  const items = (cart.items ?? []).map(normalizeItem);
  return {
    ...cart,
    id: cart.id || nextLocalId(),
    created_at: cart.created_at || new Date(),
    items,
    quantity: sum(items.map((line) => line.quantity)),
    total_price: roundMoney(sum(items.map((line) => line.total_price))),
  };
}

const readCarts = (carts: Carts | null, storeId: number): OfflineCart[] => {
  const list = carts?.[memberOf(storeId)];
  return Array.isArray(list) ? list.map(normalizeCart) : [];
};

const isCarts = (value: unknown): value is Carts =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Changes the carts of one store; what others change at the same time takes effect too. */
async function changeCarts(storeId: number, change: (carts: OfflineCart[]) => OfflineCart[]): Promise<void> {
  await changeStorage<Carts>(STORAGE_KEY, (stored) => {
    const carts = isCarts(stored) ? stored : {};
    return { ...carts, [memberOf(storeId)]: change(readCarts(carts, storeId)) };
  });
}

export async function getOfflineStoreCarts(storeId: number): Promise<OfflineCart[]> {
  return storeId ? readCarts(await getStorage<Carts>(STORAGE_KEY), storeId) : [];
}

const customerIdOf = ({ customer_id, customer }: StoredCart) =>
  [customer_id, customer?.id].find((id) => typeof id === 'number');

const storeIdOf = ({ store_id, store }: StoredCart) => store_id ?? (typeof store === 'object' ? store.id : store);

/** Stores a cart. A customer has one cart in a store: a second one joins the first. */
export async function saveOfflineCart(cart: OfflineCart, storeId: number): Promise<OfflineCart> {
  const incoming = normalizeCart(cart);
  if (!storeId) return incoming;
  let saved = incoming;
  await changeCarts(storeId, (carts) => {
    const customerId = customerIdOf(incoming);
    const same = carts.find(({ id }) => id === incoming.id);
    const ofCustomer = carts.find(
      (stored) => customerId !== undefined && storeIdOf(stored) === storeId && customerIdOf(stored) === customerId,
    );
    const target = same ?? ofCustomer;
    if (!target) return [...carts, incoming];
    const { id, created_at } = target;
    saved = same
      ? normalizeCart({ ...target, ...incoming })
      : normalizeCart({ ...target, ...incoming, id, created_at, items: [...target.items, ...incoming.items] });
    return carts.map((stored) => (stored === target ? saved : stored));
  });
  return saved;
}

export async function deleteOfflineCart(storeId: number, cartId: string): Promise<string> {
  if (storeId) await changeCarts(storeId, (carts) => carts.filter(({ id }) => id !== cartId));
  return cartId;
}

export async function deleteOfflineCartItem(storeId: number, cartId: string, lineId: string): Promise<string> {
  const withoutLine = (cart: OfflineCart) =>
    normalizeCart({ ...cart, items: cart.items.filter(({ id }) => id !== lineId) });
  if (storeId) {
    await changeCarts(storeId, (carts) => carts.map((cart) => (cart.id === cartId ? withoutLine(cart) : cart)));
  }
  return lineId;
}

/** For stores that are gone. */
export async function clearOfflineCartsForStores(storeIds: unknown): Promise<void> {
  const ids = (Array.isArray(storeIds) ? storeIds : []).map(Number).filter((id) => Number.isFinite(id) && id > 0);
  if (!ids.length) return;
  const gone = new Set(ids.map(memberOf));
  await changeStorage<Carts>(STORAGE_KEY, (stored) =>
    Object.fromEntries(Object.entries(isCarts(stored) ? stored : {}).filter(([member]) => !gone.has(member))),
  );
}

export function getCartItemVariantId(line: CartLine): number | undefined {
  const variant = line.variant as CartLine['variant'] | number;
  const ids = [line.variant_id, variant, typeof variant === 'object' ? variant?.id : undefined];
  return ids.find((id): id is number => typeof id === 'number');
}
