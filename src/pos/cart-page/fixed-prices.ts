import { storeApi } from '@/stores/api';
import type { SaleDraftItem } from '../sale/sale-draft';
import { stockFigures } from '../stock-allocation';
import { withPrice } from '../till/figures';

/** What is about to be sold, at the prices that the store has fixed by now. What was agreed on else stays. */
export const atFixedPrices = (storeId: number, items: SaleDraftItem[]): Promise<SaleDraftItem[]> =>
  Promise.all(
    items.map(async (item) => {
      const variant = await storeApi.posDetail(storeId, item.vid);
      const { isFixedPrice, unitPrice } = stockFigures(variant, variant.store_settings);
      return isFixedPrice ? withPrice({ ...item, is_fixed_price: variant.is_fixed_price }, unitPrice) : item;
    }),
  );
