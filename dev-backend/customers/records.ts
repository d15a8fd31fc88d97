import { formatPrice } from '@/core/formats/money';
import { counted } from '@/core/formats/text';
import type { Customer, CustomerDetail } from '@/records/customer';
import { grants, type Standing } from '../core/access';
import type { Data } from '../core/data';
import { cents, sum } from '../core/money';
import { newestSales, revenue, worthOf } from '../sales/figures';
import { saleTotals } from '../sales/totals';
import { fullName } from '../users/person';
import type { CustomerRow } from './rows';

const recentSales = 10;

/** A customer with the figures of what they bought. */
export function customerRecord(data: Data, row: CustomerRow, standing: Standing): Customer {
  const sales = newestSales(data.sales.where('customer', row.id));
  return {
    ...row,
    full_name: fullName(row),
    total_orders: sales.length,
    total_spent: grants(standing, 'sale.view') ? revenue(data, sales) : null,
    last_order_at: sales[0]?.sold_at ?? null,
  };
}

export function customerDetail(data: Data, row: CustomerRow, standing: Standing): CustomerDetail {
  const sales = grants(standing, 'sale.view') ? newestSales(data.sales.where('customer', row.id)) : [];
  return {
    ...customerRecord(data, row, standing),
    recent_sales: sales.slice(0, recentSales).map((sale) => ({
      id: sale.id,
      sale_ref: sale.sale_ref,
      title: sale.title,
      sold_at: sale.sold_at,
      total_price: saleTotals(data, sale).total_price,
      store: sale.store,
    })),
  };
}

/** Describes the open debts, refunds, goods and returns of a customer: they can't be deleted before these are settled. */
export function openWith(data: Data, { id }: CustomerRow, currency: string): string {
  const sales = data.sales.where('customer', id).map((sale) => {
    const totals = saleTotals(data, sale);
    const { amount_paid, amount_refunded, net_quantity, delivered_qty, returned_qty } = totals;
    return {
      owed: cents(worthOf(sale, totals) - amount_paid + amount_refunded),
      waiting: net_quantity - delivered_qty + returned_qty,
      asked: data.returns.where('sale', sale.id).filter(({ status }) => status === 'pending').length,
    };
  });
  const due = sum(sales, ({ owed }) => Math.max(0, owed));
  const dueBack = sum(sales, ({ owed }) => Math.max(0, -owed));
  const waiting = sum(sales, (sale) => sale.waiting);
  const asked = sum(sales, (sale) => sale.asked);
  return [
    due ? `still owes ${formatPrice(due, currency)}` : '',
    dueBack ? `still gets ${formatPrice(dueBack, currency)} back` : '',
    waiting ? `still waits for ${counted(waiting, 'unit')}` : '',
    asked ? `still has ${counted(asked, 'return')} waiting for approval` : '',
  ]
    .filter(Boolean)
    .join(' and ');
}
