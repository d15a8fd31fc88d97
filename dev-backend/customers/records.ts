import type { Customer, CustomerDetail } from '@/records/customer';
import { grants, type Standing } from '../core/access';
import { revenue } from '../sales/figures';
import { saleTotals } from '../sales/records';
import type { SaleRow } from '../sales/rows';
import { fullName } from '../users/person';
import type { CustomerRow } from './rows';

const recentSales = 10;

/** A customer with the figures of their share in the store's sales, which come newest first. */
export function customerRecord(row: CustomerRow, storeSales: SaleRow[], standing: Standing): Customer {
  const sales = storeSales.filter((sale) => sale.customer === row.id);
  return {
    ...row,
    full_name: fullName(row),
    total_orders: sales.length,
    total_spent: grants(standing, 'sale.view') ? revenue(sales) : null,
    last_order_at: sales[0]?.sold_at ?? null,
  };
}

export function customerDetail(row: CustomerRow, storeSales: SaleRow[], standing: Standing): CustomerDetail {
  const sales = grants(standing, 'sale.view') ? storeSales.filter((sale) => sale.customer === row.id) : [];
  return {
    ...customerRecord(row, storeSales, standing),
    recent_sales: sales.slice(0, recentSales).map((sale) => ({
      id: sale.id,
      sale_ref: sale.sale_ref,
      title: sale.title,
      sold_at: sale.sold_at,
      total_price: saleTotals(sale).total_price,
      store: sale.store,
    })),
  };
}
