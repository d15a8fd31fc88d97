import type { Customer, CustomerDetail } from '@/records/customer';
import { grants, type Standing } from '../core/access';
import type { Data } from '../core/data';
import { newestSales, totalRevenue } from '../sales/figures';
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
    total_spent: grants(standing, 'sale.view') ? totalRevenue(data, sales) : null,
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
