import type { QueryClient } from '@tanstack/react-query';
import { getQueryErrorStatus, shouldRetryQuery } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { isSame } from '@/core/formats/lists';
import { useGatedQuery } from '@/core/query-hooks';
import { fetchVariantInventoryRow } from '@/products/api';
import type { CartLine, OfflineCart } from '@/records/cart';
import { atLeastZero } from '../stock-allocation';
import { divideUnits, isCut, mostUnits } from './line-units';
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
  // A line that was cut, and takes all there was, is shown again once there is more.
  const mayGrow = isCut(line) && (line.variant?.quantity || 0) < free;
  if (!mayGrow && isSame(had, { quantity, reserved: qty_from_reserved, owed: backordered_qty })) return line;

  const fitted = { ...held, ...divided };
  const isShown = mayGrow || quantity < had.quantity;
  return isShown ? { ...fitted, variant: { id: variantId, ...line.variant, quantity: free } } : fitted;
}

const fitLines = (lines: CartLine[], stock: Stock) => lines.map((line) => fitToStock(line, stock));
const isFitted = (lines: CartLine[], stock: Stock) =>
  fitLines(lines, stock).every((line, index) => line === lines[index]);

/** Fits a cart to the stock; gives whether any line had to change. */
export async function syncOfflineCartQuantitiesWithInventory(storeId: number, cartId: string, stock: Stock) {
  if (isFitted(await linesOf(storeId, cartId), stock)) return false;
  await changeCarts(storeId, (carts) =>
    carts.map((cart) => (cart.id === cartId ? normalizeCart({ ...cart, items: fitLines(cart.items, stock) }) : cart)),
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

const rowQuery = (storeId: number, variantId: number) => ({
  queryKey: queryKeys.variant.variantInventory(storeId, variantId),
  queryFn: () => fetchVariantInventoryRow(storeId, variantId),
  staleTime: STOCK_LIFE_MS,
});

/** The line, which may be given more units once more have come in: only one that takes all there was asks for that. */
export function useRenewedLimit(storeId: number, line: CartLine): CartLine {
  const variantId = getCartItemVariantId(line) ?? 0;
  const enabled = variantId > 0 && line.quantity >= mostUnits(line);
  const { data } = useGatedQuery({ ...rowQuery(storeId, variantId), refetchInterval: STOCK_LIFE_MS, enabled });
  const free = data?.available_qty ?? 0;
  if (!enabled || free <= (line.stock_available_qty || 0)) return line;
  return { ...line, stock_available_qty: free, variant: line.variant && { ...line.variant, quantity: free } };
}

/**
 * What there is of a variant: nothing, once it is gone. That concerns its own line only. On a weak line one of many calls
 * gets lost easily, and is sent again.
 */
async function unitsOf(
  cache: QueryClient,
  storeId: number,
  variantId: number,
  staleTime?: number,
): Promise<[number, Units]> {
  try {
    const { available_qty, reserved_qty } = await cache.fetchQuery({
      ...rowQuery(storeId, variantId),
      ...(staleTime !== undefined && { staleTime }),
      retry: (failures, error) => shouldRetryQuery(failures, error, 1),
    });
    return [variantId, { free: atLeastZero(available_qty), reserved: atLeastZero(reserved_qty) }];
  } catch (error) {
    if (getQueryErrorStatus(error) !== 404) throw error;
    return [variantId, { free: 0, reserved: 0 }];
  }
}

/** What there is of all that lies in a cart. Asked for as its checkout opens, it is there once the sale is sent. */
export function readStock(cache: QueryClient, storeId: number, lines: CartLine[], staleTime?: number) {
  const variants = new Set(lines.map((line) => getCartItemVariantId(line) ?? 0).filter((id) => id > 0));
  return Promise.all([...variants].map((id) => unitsOf(cache, storeId, id, staleTime)));
}

/**
 * Only the cart that is about to be sold: another one may have been sold without an answer. The stock lacks its goods
 * then, and if that changed the cart, trying it again would make another sale.
 */
export async function syncCartWithStock(cache: QueryClient, storeId: number, cartId: string): Promise<boolean> {
  const lines = await linesOf(storeId, cartId);
  const read = async (staleTime?: number) => new Map(await readStock(cache, storeId, lines, staleTime));
  try {
    const known = await read();
    // More may have come in since: nothing is cut by what was read before.
    const stock = isFitted(lines, known) ? known : await read(0);
    return await syncOfflineCartQuantitiesWithInventory(storeId, cartId, stock);
  } catch (error) {
    console.warn('Failed to fetch inventory rows:', error);
    throw error;
  }
}
