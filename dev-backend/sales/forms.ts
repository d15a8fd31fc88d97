import { z } from 'zod';
import { part } from '../core/body';
import { roundMoney } from '../core/money';

// Parts that several forms of sales share.
export const units = z.number().int('must be whole').min(0);
const isMoney = (amount: number) => amount >= 0 && roundMoney(amount) === amount;
export const money = z.number().refine(isMoney, 'must be an amount with two decimals at most');
export const moneyPart = part.number.pipe(money);
export const deliveryMethod = z.enum(['pickup', 'home', 'shipping']);
export const paymentMethod = z.enum(['cash', 'transfer', 'card', 'other']);
export const moneyMove = part.json(z.object({ amount: money, method: paymentMethod }));

export const returnedLine = z.object({
  id: z.number(),
  qty: units.min(1),
  conditions: z.array(z.enum(['new', 'used', 'damaged'])).min(1),
  conditions_qty: z.partialRecord(z.enum(['new', 'used', 'damaged']), units),
  reason: z.enum(['damaged', 'expired', 'wrong_item', 'dissatisfaction', 'mixed', 'other']),
  note: z.string().trim().optional(),
});

/** A line of a sale. Its quantity is the sum of delivered, reserved and back-ordered units. */
export const saleLine = z.object({
  variant_id: z.number(),
  quantity: units.min(1),
  qty_from_reserved: units,
  backordered_qty: units,
  delivered_qty: units,
  reserved_qty: units,
  price: money,
  total_price: money,
  title: z.string(),
});

export type Line = z.infer<typeof saleLine> & {
  /** Replaces goods that were sold at this price, so that the current price doesn't apply. */
  isExchanged?: boolean;
};
