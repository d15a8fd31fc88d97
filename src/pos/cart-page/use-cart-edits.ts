import { useState } from 'react';
import { Alert } from 'react-native';
import type { CartLine } from '@/records/cart';
import { type LineChange, sortCarts, withLine } from '../carts/offline-carts';
import { useCartSave, useStoreCarts } from '../carts/use-store-carts';

/** The carts of a store with changes that are not stored yet, last used first. */
export function useCartEdits(storeId: number) {
  const stored = useStoreCarts(storeId);
  const { mutateAsync: save } = useCartSave(storeId);
  // Kept apart until stored: else an earlier change, once stored, would undo a later one on the screen.
  const [unsaved, setUnsaved] = useState<LineChange[]>([]);

  async function changeLine(line: CartLine, cartId: string) {
    const change = { cartId, line };
    setUnsaved((changes) => [...changes, change]);
    await save(change).catch(() => {
      const message = 'The cart change could not be saved. The previous cart state has been restored.';
      Alert.alert('Cart not saved', message);
    });
    setUnsaved((changes) => changes.filter((other) => other !== change));
  }

  const carts = stored.data && sortCarts(unsaved.reduce(withLine, stored.data));
  return { list: { ...stored, data: carts }, carts: carts ?? [], changeLine };
}
