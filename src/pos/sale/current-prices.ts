import type { QueryClient } from '@tanstack/react-query';
import { lookAgain } from '@/core/look-again';
import { orNone } from '@/core/requests/api-error';
import { unitPrice } from '@/sales/line-price';
import { variantPosDetail } from '@/stores/queries';
import { stockFigures } from '../stock-allocation';
import { withPrice } from '../till/figures';
import type { SaleDraftItem } from './sale-draft';

/**
 * What is about to be sold, at what the list asks by now. What was agreed on instead stays, unless the store has fixed the
 * price. Fails where something is no longer sold at all.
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
      const detail = variantPosDetail(storeId, item.vid);
      const variant = await orNone(cache.fetchQuery({ ...detail, ...(staleTime !== undefined && { staleTime }) }));
      if (!variant) throw lookAgain(`${item.label} is no longer sold here. Take it out of the cart to sell the rest.`);
      const { isFixedPrice, unitPrice: listed_price } = stockFigures(variant);
      if (!isFixedPrice && unitPrice(item) !== item.listed_price) return item;
      return withPrice({ ...item, is_fixed_price: variant.is_fixed_price, listed_price }, listed_price);
    }),
  );
