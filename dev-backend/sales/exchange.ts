import { z } from 'zod';
import { form, part } from '../core/body';
import { roundMoney, sum } from '../core/money';
import { invalid, refusal } from '../core/refusal';
import { post } from '../core/route';
import { logActivity } from '../organizations/activities';
import { issueAutomaticReceipt } from './documents';
import { deliveryMethod, type Line, money, moneyMove, returnedLine, units } from './forms';
import { addPayment } from './payments';
import { checkReturn, completeReturn, createReturn, lineOf, needsManager } from './returns';
import { requireSellable, sell } from './sell';
import { priceBack, saleTotals, unitsOf } from './totals';

const replacement = z.object({ variant_id: z.number(), quantity: units.min(1), price: money });

const exchangeForm = form({
  returns: part.list(part.json(returnedLine)),
  replacements: part.list(part.json(replacement)),
  refund: moneyMove,
  payment: moneyMove,
  note: z.string().trim(),
  delivery_method: deliveryMethod,
});

/** A replacement is handed over at once. */
const replacementLine = ({ variant_id, quantity, price }: z.infer<typeof replacement>): Line => ({
  variant_id,
  title: '',
  quantity,
  price,
  total_price: roundMoney(price * quantity),
  delivered_qty: quantity,
  reserved_qty: 0,
  backordered_qty: 0,
  qty_from_reserved: 0,
});

/** Takes goods back and creates a replacement sale, to which their value is credited. */
export const exchangeRoute = post(
  '/stores/:storeId/sales/:saleId/exchange/',
  { access: 'sale.reverse', body: exchangeForm, idempotent: true },
  (call) => {
    const { data, store, sale, body, headers } = call;
    const { refund, payment, note, delivery_method } = body;
    if (!body.returns.length) throw invalid({ returns: 'Select at least one item to return.' });
    if (!body.replacements.length) throw invalid({ replacements: 'Add at least one replacement item.' });
    if (needsManager(call)) throw refusal(400, 'A manager has to make exchanges in this store.');
    const items = checkReturn(call, body.returns);
    const back = items.map(({ line, quantity }) => ({ sold: lineOf(sale, line), quantity }));
    const lines = body.replacements.map((given) => ({
      ...replacementLine(given),
      isExchanged: back.some(({ sold }) => sold.price === given.price),
    }));
    requireSellable(data, store, lines);
    const returned = sum(back, ({ sold, quantity }) => priceBack(sold, unitsOf(data, sold), quantity));
    const cost = sum(lines, (line) => line.total_price);

    // The customer can be credited only with money that they have paid for the returned goods.
    const { amount_paid, amount_refunded, net_price } = saleTotals(data, sale);
    const credit = Math.min(returned, Math.max(0, roundMoney(amount_paid - amount_refunded - (net_price - returned))));
    if (refund.amount > credit) throw refusal(400, `No more than ${credit} can be refunded in this exchange.`);
    const carried = Math.min(roundMoney(credit - refund.amount), cost);
    // Goods that were given away are replaced for free.
    const open = sale.free ? 0 : roundMoney(cost - carried);
    if (payment.amount > open) throw refusal(400, `No more than ${open} can be collected in this exchange.`);

    const row = createReturn(call, { items, refund, note });
    completeReturn(call, row);
    const key = headers.get('idempotency-key');
    const { customer, free } = sale;
    const values = { title: `Exchange of ${sale.sale_ref}`, delivery_method, customer, receipt: null, key, free };
    const sold = sell(call, lines, values);
    const move = { method: 'exchange', amount: carried } as const;
    addPayment(call, sale, { ...move, type: 'sale_refund', note: `Went over to ${sold.sale_ref}` });
    addPayment(call, sold, { ...move, type: 'sale', note: `Came over from ${sale.sale_ref}` });
    addPayment(call, sold, { ...payment, type: 'sale' });
    issueAutomaticReceipt(data, call.now, store, sold);
    logActivity(call, 'update', `Exchanged items of ${sale.sale_ref}`, store.id);
    return { exchange: { replacement_sale_ref: sold.sale_ref } };
  },
);
