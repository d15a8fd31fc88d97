import type { QueryClient } from '@tanstack/react-query';
import { getQueryErrorStatus, shouldRetryQuery } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { isSame } from '@/core/formats/lists';
import { fetchVariantInventoryRow } from '@/products/api';
import type { CartLine, OfflineCart } from '@/records/cart';
import { atLeastZero } from '../stock-allocation';
import { divideUnits } from './line-units';
import { changeCarts, getCartItemVariantId, getOfflineStoreCarts, normalizeCart } from './offline-carts';

/** What is free of a variant, and what is held for earlier customers. */
type Units = { free: number; reserved: number };
type Stock = ReadonlyMap<number, Units>;

const linesOf = async (storeId: number, cartId: string) =>
  (await getOfflineStoreCarts(storeId)).find(({ id }) => id === cartId)?.items ?? [];

/** The line divided anew over what there is by now; the very same line where nothing has changed. */
function fitToStock(line: CartLine, stock: Stock): CartLine {
  const variantId = getCartItemVariantId(line);
  const units = stock.get(variantId ?? 0);
  if (!variantId || !units) return line;

  const { free, reserved } = units;
  const had = { quantity: line.quantity, reserved: line.qty_from_reserved || 0, owed: line.backordered_qty || 0 };
  const held = { ...line, stock_available_qty: free, qty_from_reserved: Math.min(had.reserved, reserved) };
  const divided = divideUnits(held, had.quantity);
  const { quantity, qty_from_reserved, backordered_qty } = divided;
  // A line that was cut before is shown again whenever its stock has moved: there may be more now.
  const mayGrow = line.variant !== undefined && (line.variant.quantity || 0) !== free;
  if (!mayGrow && isSame(had, { quantity, reserved: qty_from_reserved, owed: backordered_qty })) return line;

  const fitted = { ...held, ...divided };
  const isCut = mayGrow || quantity < had.quantity;
  return isCut ? { ...fitted, variant: { id: variantId, ...line.variant, quantity: free } } : fitted;
}

/** Fits a cart to the stock; gives whether any line had to change. */
export async function syncOfflineCartQuantitiesWithInventory(storeId: number, cartId: string, stock: Stock) {
  const fitted = (lines: CartLine[]) => lines.map((line) => fitToStock(line, stock));
  const lines = await linesOf(storeId, cartId);
  if (fitted(lines).every((line, index) => line === lines[index])) return false;
  await changeCarts(storeId, (carts) =>
    carts.map((cart) => (cart.id === cartId ? normalizeCart({ ...cart, items: fitted(cart.items) }) : cart)),
  );
  return true;
}

/** Which lines of a cart have been cut since, and to how many units. */
export async function cutLines(storeId: number, { id, items }: OfflineCart): Promise<string[]> {
  const now = new Map((await linesOf(storeId, id)).map((line) => [line.id, line.quantity]));
  return items.flatMap(({ id, title, quantity }) => {
    const left = now.get(id) ?? 0;
    return left < quantity ? `${title}: ${left} instead of ${quantity}` : [];
  });
}

/** So long it counts. A refusal, which says that somebody else was quicker, ends that at once. */
const STOCK_LIFE_MS = 30_000;

/**
 * What there is of a variant: nothing, once it is gone. That concerns its own line only. On a weak line one of many calls
 * gets lost easily, and is sent again.
 */
async function unitsOf(cache: QueryClient, storeId: number, variantId: number): Promise<[number, Units]> {
  try {
    const { available_qty, reserved_qty } = await cache.fetchQuery({
      queryKey: queryKeys.variant.variantInventory(storeId, variantId),
      queryFn: () => fetchVariantInventoryRow(storeId, variantId),
      staleTime: STOCK_LIFE_MS,
      retry: (failures, error) => shouldRetryQuery(failures, error, 1),
    });
    return [variantId, { free: atLeastZero(available_qty), reserved: atLeastZero(reserved_qty) }];
  } catch (error) {
    if (getQueryErrorStatus(error) !== 404) throw error;
    return [variantId, { free: 0, reserved: 0 }];
  }
}

/** What there is of all that lies in a cart. Asked for as its checkout opens, it is there once the sale is sent. */
export function readStock(cache: QueryClient, storeId: number, lines: CartLine[]): Promise<[number, Units][]> {
  const variants = new Set(lines.map((line) => getCartItemVariantId(line) ?? 0).filter((id) => id > 0));
  return Promise.all([...variants].map((id) => unitsOf(cache, storeId, id)));
}

/**
 * Only the cart that is about to be sold: another one may have been sold without an answer. The stock lacks its goods
 * then, and if that changed the cart, trying it again would make another sale.
 */
export async function syncCartWithStock(cache: QueryClient, storeId: number, cartId: string): Promise<boolean> {
  const rows = await readStock(cache, storeId, await linesOf(storeId, cartId)).catch((error) => {
    console.warn('Failed to fetch inventory rows:', error);
    throw error;
  });
  return syncOfflineCartQuantitiesWithInventory(storeId, cartId, new Map(rows));
}
