import type { QueryClient } from '@tanstack/react-query';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { fetchVariantInventoryRow } from '@/products/api';
import type { CartLine, OfflineCart } from '@/records/cart';
import { atLeastZero } from '../stock-allocation';
import { lineTotal } from './line-units';
import { getCartItemVariantId, getOfflineStoreCarts, saveOfflineCart } from './offline-carts';

/** The free units of each variant. */
type Stock = ReadonlyMap<number, number>;

/** Cuts a line to what is free. Its reserved and back-ordered units stay, and so does a line that fits. */
function fitToStock(line: CartLine, stock: Stock): CartLine {
  const free = stock.get(getCartItemVariantId(line) ?? 0);
  const reserved = line.qty_from_reserved || 0;
  if (free === undefined || line.available_qty - reserved <= free) return line;
  const available_qty = free + reserved;
  const quantity = available_qty + (line.backordered_qty || 0);
  const total_price = lineTotal(line.price, quantity);
  return { ...line, quantity, available_qty, stock_available_qty: free, total_price };
}

/** Cuts a cart to what is in stock, and gives the lines that had to change. */
export async function syncOfflineCartQuantitiesWithInventory(storeId: number, cartId: string, stock: Stock) {
  const cart = (await getOfflineStoreCarts(storeId)).find(({ id }) => id === cartId);
  if (!cart) return [];
  const items = cart.items.map((line) => fitToStock(line, stock));
  const changed = items.filter((line, index) => line !== cart.items[index]);
  if (changed.length) await saveOfflineCart({ ...cart, items }, storeId);
  return changed;
}

/** The last press uses the stock that was read when the checkout opened. */
const STOCK_LIFE_MS = 30_000;

async function freeUnitsOf(cache: QueryClient, storeId: number, variantId: number): Promise<[number, number]> {
  try {
    const row = await cache.fetchQuery({
      queryKey: queryKeys.variant.variantInventory(storeId, variantId),
      queryFn: () => fetchVariantInventoryRow(storeId, variantId),
      staleTime: STOCK_LIFE_MS,
      retry: false,
    });
    return [variantId, atLeastZero(row.available_qty)];
  } catch (error) {
    // A variant that was deleted empties its own line, and blocks no cart.
    if (getQueryErrorStatus(error) === 404) return [variantId, 0];
    throw error;
  }
}

/** Reads the free units of each variant in a cart. */
export async function readStock(cache: QueryClient, storeId: number, { items }: OfflineCart): Promise<Stock> {
  const variants = new Set(items.map((line) => getCartItemVariantId(line) ?? 0).filter((id) => id > 0));
  return new Map(await Promise.all([...variants].map((id) => freeUnitsOf(cache, storeId, id))));
}
