import type { QueryClient } from '@tanstack/react-query';
import { lookAgain } from '@/core/look-again';
import { orNone } from '@/core/requests/api-error';
import { withTimeLimit } from '@/core/with-time-limit';
import { variantPosDetail } from '@/stores/queries';
import { stockFigures } from '../stock-allocation';
import { withPrice } from '../till/figures';
import type { SaleDraftItem } from './sale-draft';

/** The customer waits: so long the till looks for the latest price. On a slow line it sells at the one that is known. */
export const PATIENCE_MS = 2000;

/** The variant as the list has it by now: null where it is no longer sold, nothing where that can't be asked for. */
export function latestOnSale(cache: QueryClient, storeId: number, variantId: number, staleTime?: number) {
  const detail = variantPosDetail(storeId, variantId, 'all');
  const reading = cache.fetchQuery({ ...detail, ...(staleTime !== undefined && { staleTime }) });
  return withTimeLimit(orNone(reading), PATIENCE_MS).catch(() => undefined);
}

/**
 * What is about to be sold, at what the list asks by now. What was agreed on instead stays, unless the store has fixed the
 * price, and so does what can't be asked for. Fails where something is no longer sold at all.
 */
export const atCurrentPrices = (
  cache: QueryClient,
  storeId: number,
  items: SaleDraftItem[],
  staleTime?: number,
): Promise<SaleDraftItem[]> =>
  Promise.all(
    items.map(async (item) => {
      if (!item.quantity) return item;
      const variant = await latestOnSale(cache, storeId, item.vid, staleTime);
      if (variant === undefined) return item;
      if (!variant) throw lookAgain(`${item.label} is no longer sold here. Take it out of the cart to sell the rest.`);
      const { isFixedPrice, unitPrice } = stockFigures(variant);
      if (!isFixedPrice && !item.is_listed) return item;
      return withPrice({ ...item, is_fixed_price: variant.is_fixed_price }, unitPrice, true);
    }),
  );
