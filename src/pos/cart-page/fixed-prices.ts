import { lookAgain } from '@/core/look-again';
import { orNone } from '@/core/requests/api-error';
import { storeApi } from '@/stores/api';
import type { SaleDraftItem } from '../sale/sale-draft';
import { stockFigures } from '../stock-allocation';
import { withPrice } from '../till/figures';

/**
 * What is about to be sold, at the prices that the store has fixed by now. What was agreed on else stays. Fails where
 * something is no longer sold at all.
 */
export const atFixedPrices = (storeId: number, items: SaleDraftItem[]): Promise<SaleDraftItem[]> =>
  Promise.all(
    items.map(async (item) => {
      const variant = await orNone(storeApi.posDetail(storeId, item.vid));
      if (!variant) throw lookAgain(`${item.label} is no longer sold here. Take it out of the cart to sell the rest.`);
      const { isFixedPrice, unitPrice } = stockFigures(variant);
      return isFixedPrice ? withPrice({ ...item, is_fixed_price: variant.is_fixed_price }, unitPrice) : item;
    }),
  );
