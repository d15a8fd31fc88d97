import type { QueryClient } from '@tanstack/react-query';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { fetchVariantInventoryRow } from '@/products/api';
import { productKeys } from '@/products/queries';
import type { CartLine, OfflineCart } from '@/records/cart';
import { atLeastZero } from '../stock-allocation';
import { lineTotal } from './line-units';
import { getCartItemVariantId, getOfflineStoreCarts, saveOfflineCart } from './offline-carts';

/** The free units of each variant. */
type Stock = ReadonlyMap<number, number>;

/** Lowers the quantity of a line to the free units. Reserved and back-ordered units are kept. */
function fitToStock(line: CartLine, stock: Stock): CartLine {
  const free = stock.get(getCartItemVariantId(line) ?? 0);
  const reserved = line.qty_from_reserved || 0;
  if (free === undefined || line.available_qty - reserved <= free) return line;
  const available_qty = free + reserved;
  const quantity = available_qty + (line.backordered_qty || 0);
  const total_price = lineTotal(line.price, quantity);
  return { ...line, quantity, available_qty, stock_available_qty: free, total_price };
}

/** Lowers the quantities of a cart to what is in stock, and returns the changed lines. */
export async function syncOfflineCartQuantitiesWithInventory(storeId: number, cartId: string, stock: Stock) {
  const cart = (await getOfflineStoreCarts(storeId)).find(({ id }) => id === cartId);
  if (!cart) return [];
  const items = cart.items.map((line) => fitToStock(line, stock));
  const changed = items.filter((line, index) => line !== cart.items[index]);
  if (changed.length) await saveOfflineCart({ ...cart, items }, storeId);
  return changed;
}

/** "Complete Sale" uses the stock that was read when the checkout opened, unless it is older than this. */
const STOCK_LIFE_MS = 30_000;

async function freeUnitsOf(cache: QueryClient, storeId: number, variantId: number): Promise<[number, number]> {
  try {
    const row = await cache.fetchQuery({
      queryKey: productKeys.variantInventory(storeId, variantId),
      queryFn: () => fetchVariantInventoryRow(storeId, variantId),
      staleTime: STOCK_LIFE_MS,
      retry: false,
    });
    return [variantId, atLeastZero(row.available_qty)];
  } catch (error) {
    // A deleted variant has no stock: its line is emptied, and the rest of the cart can be sold.
    if (getQueryErrorStatus(error) === 404) return [variantId, 0];
    throw error;
  }
}

/** Reads the free units of each variant in a cart. */
export async function readStock(cache: QueryClient, storeId: number, { items }: OfflineCart): Promise<Stock> {
  const variants = new Set(items.map((line) => getCartItemVariantId(line) ?? 0).filter((id) => id > 0));
  return new Map(await Promise.all([...variants].map((id) => freeUnitsOf(cache, storeId, id))));
}
