import { useState } from 'react';
import { Alert } from 'react-native';
import type { CartLine } from '@/records/cart';
import { normalizeCart, sortCarts } from '../carts/offline-carts';
import { useCartSave, useStoreCarts } from '../carts/use-store-carts';

/** The carts of a store as the seller has just changed them, the one used last first. */
export function useCartEdits(storeId: number) {
  const stored = useStoreCarts(storeId);
  const { mutateAsync: save } = useCartSave(storeId);
  // A change shows at once and until it is stored itself: an earlier one that is stored meanwhile doesn't undo it.
  const [unsaved, setUnsaved] = useState<Partial<Record<string, CartLine>>>({});

  async function changeLine(line: CartLine, cartId: string) {
    setUnsaved((lines) => ({ ...lines, [line.id]: line }));
    await save({ cartId, line }).catch(() => {
      const message = 'The cart change could not be saved. The previous cart state has been restored.';
      Alert.alert('Cart not saved', message);
    });
    setUnsaved((lines) => (lines[line.id] === line ? { ...lines, [line.id]: undefined } : lines));
  }

  const withEdits = (lines: CartLine[]) => lines.map((line) => unsaved[line.id] ?? line);
  const carts =
    stored.data && sortCarts(stored.data).map((cart) => normalizeCart({ ...cart, items: withEdits(cart.items) }));
  return { list: { ...stored, data: carts }, carts: carts ?? [], changeLine };
}
