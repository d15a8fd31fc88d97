import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { withSaved } from '@/core/formats/lists';
import { useMutation } from '@/core/use-mutation';
import type { CartLine, OfflineCart } from '@/records/cart';
import { readStock, syncOfflineCartQuantitiesWithInventory } from './cart-stock';
import {
  addToOfflineCart,
  type CartOptions,
  deleteOfflineCart,
  deleteOfflineCartItem,
  getOfflineStoreCarts,
  type LineChange,
  saveCartLine,
  withLine,
  withoutLine,
} from './offline-carts';

const cartsQuery = (storeId: number) =>
  queryOptions({ queryKey: queryKeys.store.carts(storeId), queryFn: () => getOfflineStoreCarts(storeId) });

/** The carts of a store. They are on the device, so this works without a connection or a session. */
export function useStoreCarts(storeId: number, { enabled = true } = {}) {
  return useQuery({ ...cartsQuery(storeId), enabled: enabled && storeId !== 0 });
}

function useCartMutation<Input, Result>(
  storeId: number,
  mutationFn: (input: Input) => Promise<Result>,
  change: (carts: OfflineCart[], result: Result) => OfflineCart[],
) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn,
    onSuccess: (result) =>
      queryClient.setQueryData(cartsQuery(storeId).queryKey, (carts) => change(carts ?? [], result)),
  });
}

export const useCartSave = (storeId: number) =>
  useCartMutation(storeId, (change: LineChange) => saveCartLine(storeId, change), withLine);

export const useCartAdd = (storeId: number) =>
  useCartMutation(
    storeId,
    ({ lines, options }: { lines: CartLine[]; options?: CartOptions }) => addToOfflineCart(storeId, lines, options),
    withSaved,
  );

export const useCartDelete = (storeId: number) =>
  useCartMutation(
    storeId,
    ({ id }: { id: string }) => deleteOfflineCart(storeId, id),
    (carts, deletedId) => carts.filter(({ id }) => id !== deletedId),
  );

export const useCartItemDelete = (storeId: number, cartId: string) =>
  useCartMutation(
    storeId,
    ({ id }: { id: string }) => deleteOfflineCartItem(storeId, cartId, id),
    (carts, lineId) => withoutLine(carts, cartId, lineId),
  );

/** Lowers the quantities of a cart to what is in stock, and returns the changed lines. */
export function useSyncCartWithVariants(storeId: number) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async (cart: OfflineCart) =>
      syncOfflineCartQuantitiesWithInventory(storeId, cart.id, await readStock(queryClient, storeId, cart)),
    onSuccess: async (changed) => {
      if (changed.length) await queryClient.invalidateQueries({ queryKey: cartsQuery(storeId).queryKey });
    },
    onError: (error) => console.warn('Sync cart with variants failed:', error),
  });
}
