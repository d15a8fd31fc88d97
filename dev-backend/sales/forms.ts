import { z } from 'zod';
import { part } from '../core/body';
import { cents } from '../core/money';

/** What the forms of sales have in common. */
export const units = z.number().int('must be whole').min(0);
const isMoney = (amount: number) => amount >= 0 && cents(amount) === amount;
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

/** A line of a sale. What is there (handed over or kept for the customer) and what is back-ordered make its quantity. */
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
  /** They replace goods that were sold at this price, so today's price doesn't count. */
  isExchanged?: boolean;
};
