import { useState } from 'react';
import { Alert } from 'react-native';
import type { CartLine, OfflineCart } from '@/records/cart';
import { normalizeCart, sortCarts } from '../carts/offline-carts';
import { useCartSave, useStoreCarts } from '../carts/use-store-carts';

/** The carts of a store as the seller has just changed them, the one used last first. */
export function useCartEdits(storeId: number) {
  const stored = useStoreCarts(storeId);
  const { mutateAsync: save } = useCartSave(storeId);
  // A change shows at once and until it is stored itself: an earlier one that is stored meanwhile doesn't undo it.
  const [unsaved, setUnsaved] = useState<Partial<Record<string, OfflineCart>>>({});

  async function changeLine(cart: OfflineCart, line: CartLine) {
    const items = cart.items.map((known) => (known.id === line.id ? line : known));
    const changed = normalizeCart({ ...cart, items });
    setUnsaved((carts) => ({ ...carts, [cart.id]: changed }));
    await save(changed).catch(() => {
      const message = 'The cart change could not be saved. The previous cart state has been restored.';
      Alert.alert('Cart not saved', message);
    });
    setUnsaved((carts) => (carts[cart.id] === changed ? { ...carts, [cart.id]: undefined } : carts));
  }

  const carts = stored.data && sortCarts(stored.data).map((cart) => unsaved[cart.id] ?? cart);
  return { list: { ...stored, data: carts }, carts: carts ?? [], changeLine };
}
