import { startTransition, useEffect, useState } from 'react';
import { useAppSettings } from '@/core/display-settings';
import type { CartLine, OfflineCart } from '@/records/cart';
import { CartItem } from './cart-item';

/** As many lines as a phone shows. */
const STEP = 10;

interface CartLinesProps {
  cart: OfflineCart;
  isFixedPrice: boolean;
  onItemChange: (line: CartLine, cartId: string) => void;
}

/** What is in an open cart. Of a long one the first lines show at once, and the others while these are looked at. */
export function CartLines({ cart, isFixedPrice, onItemChange }: CartLinesProps) {
  const { formatAmount } = useAppSettings();
  const [shown, setShown] = useState(STEP);
  const isGrowing = shown < cart.items.length;
  useEffect(() => {
    if (isGrowing) startTransition(() => setShown(shown + STEP));
  }, [isGrowing, shown]);

  return cart.items
    .slice(0, shown)
    .map((line) => (
      <CartItem
        key={line.id}
        item={line}
        price={formatAmount(line.price)}
        total={formatAmount(line.total_price)}
        cartId={cart.id}
        cartItemsLength={cart.items.length}
        isFixedPrice={isFixedPrice || Boolean(line.is_fixed_price)}
        onItemChange={onItemChange}
      />
    ));
}
