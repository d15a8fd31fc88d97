import type { CartLine } from '@/records/cart';

const DRESS = 30_001;

/** Goods in a cart, at 1000 each. */
export const lineOf = (variant_id: number, quantity: number, fields: Partial<CartLine> = {}): CartLine => ({
  id: `cart-${variant_id}-1`,
  title: variant_id === DRESS ? 'Dress' : 'Tote',
  product_title: 'Goods',
  variant_id,
  quantity,
  available_qty: quantity,
  stock_available_qty: quantity + 5,
  qty_from_reserved: 0,
  backordered_qty: 0,
  delivered_qty: 0,
  reserved_qty: quantity,
  cost_price: 1,
  price: 1000,
  total_price: 1000 * quantity,
  ...fields,
});
