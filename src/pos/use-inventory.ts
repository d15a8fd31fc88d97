import { useState } from 'react';
import { useSiteContext } from '@/core/session/site-context';
import { useCart } from './carts/use-cart';
import { allocateStock, type SaleRequest, type StockedVariant, stockFigures } from './stock-allocation';

/** Stock and price of a variant, by the rules of the store in which the user works. */
export const useInventory = (variant?: StockedVariant) =>
  stockFigures(variant, useSiteContext().currentStore?.settings);

/** Splits a sale over the stock of the user's store. All lines that one page builds of a variant share an id. */
export function useInventorySale(request: SaleRequest) {
  const { currentStore } = useSiteContext();
  const { getVariantCartTotalAvailQty } = useCart();
  const [openedAt] = useState(Date.now);
  return allocateStock(request, {
    rules: currentStore?.settings,
    availableInCart: getVariantCartTotalAvailQty(request.variant?.id ?? 0),
    openedAt,
  });
}
