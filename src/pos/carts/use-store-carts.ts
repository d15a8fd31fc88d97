import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { withSaved } from '@/core/formats/lists';
import { useMutation } from '@/core/use-mutation';
import type { CartLine, OfflineCart } from '@/records/cart';
import { generateCartReference } from '../sale/references';
import { syncCartWithStock } from './cart-stock';
import {
  addToOfflineCart,
  type CartOptions,
  deleteOfflineCart,
  deleteOfflineCartItem,
  getCartReferences,
  getOfflineStoreCarts,
  type LineChange,
  saveCartLine,
  withLine,
  withoutLine,
} from './offline-carts';

const cartsQuery = (storeId: number) =>
  queryOptions({ queryKey: queryKeys.store.carts(storeId), queryFn: () => getOfflineStoreCarts(storeId) });

/** The carts of a store. They live on this device, so neither connection nor session matter. */
export function useStoreCarts(storeId: number, { enabled = true } = {}) {
  return useQuery({ ...cartsQuery(storeId), enabled: enabled && storeId !== 0 });
}

const REFERENCES = ['cart references'];

/** Names the next cart: no other of this day has had its reference. */
export function useNextCartReference(carts: OfflineCart[]): string {
  const given = useQuery({ queryKey: REFERENCES, queryFn: getCartReferences, staleTime: 0 });
  return generateCartReference([...new Set([...carts.map(({ title }) => title), ...(given.data ?? [])])]);
}

/** After a try to sell one, which may have been sold elsewhere. */
export function useCartsRenewal(storeId: number) {
  const queryClient = useQueryClient();
  return () => queryClient.invalidateQueries({ queryKey: queryKeys.store.carts(storeId) });
}

function useCartMutation<Input, Result>(
  storeId: number,
  mutationFn: (input: Input) => Promise<Result>,
  change: (carts: OfflineCart[], result: Result) => OfflineCart[],
) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn,
    onSuccess: (result) => {
      queryClient.setQueryData(cartsQuery(storeId).queryKey, (carts) => change(carts ?? [], result));
      void queryClient.invalidateQueries({ queryKey: REFERENCES });
    },
  });
}

/** Stores a changed line. */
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

/** Cuts the lines of a cart down to what is in stock; gives whether that changed any. */
export function useSyncCartWithVariants(storeId: number) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: (cartId: string) => syncCartWithStock(queryClient, storeId, cartId),
    onSuccess: async (isChanged) => {
      if (isChanged) await queryClient.invalidateQueries({ queryKey: cartsQuery(storeId).queryKey });
    },
    onError: (error) => console.warn('Sync cart with variants failed:', error),
  });
}
