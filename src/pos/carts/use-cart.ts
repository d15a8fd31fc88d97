import { sumOf } from '@/core/formats/lists';
import { useSiteContext } from '@/core/session/site-context';
import type { CartLine, OfflineCart } from '@/records/cart';
import { type CartOptions, sortCarts } from './offline-carts';
import { useCartAdd, useStoreCarts } from './use-store-carts';

const countItems = (cart?: OfflineCart) => cart?.quantity ?? 0;

/** The carts of the store that the user works in. */
export function useCart() {
  const storeId = useSiteContext().storeId ?? 0;
  const list = useStoreCarts(storeId);
  const add = useCartAdd(storeId);
  const carts = list.data ?? [];

  const getCartById = (id: string) => carts.find((cart) => cart.id === id);
  const getCartByCustomerId = (id: number) => carts.find(({ customer }) => customer?.id === id);
  const getVariantCartItems = (variantId: number) =>
    carts.flatMap(({ items }) => items.filter(({ variant_id }) => variant_id === variantId));

  return {
    carts,
    isCartLoading: list.isLoading,
    refetchCarts: list.refetch,
    cartItemsCount: sumOf(carts, countItems),
    addToCart: (lines: CartLine[], options?: CartOptions) => add.mutateAsync({ lines, options }),
    getCartById,
    getSortedCarts: () => sortCarts(carts),
    getLastCartUsed: () => sortCarts(carts)[0] ?? null,
    getCartItemsCount: (id: string) => countItems(getCartById(id)),
    getCartByCustomerId,
    getCustomerCartCount: (id: number) => countItems(getCartByCustomerId(id)),
    getVariantCartItems,
    /** Units that the carts take from the free stock. */
    getVariantCartTotalAvailQty: (variantId: number) =>
      sumOf(getVariantCartItems(variantId), (line) => line.available_qty - (line.qty_from_reserved || 0)),
  };
}
