import type { ExportRequest } from '@/records/data-export';
import { currentStoreOf } from '../core/access';
import { dayIn, dayMs } from '../core/days';
import type { MemberCall } from '../core/route';
import { inventoryOf } from '../inventory/stock';
import { names, stockedVariants } from '../products/records';
import { saleDay, salesOf } from '../sales/figures';
import { saleTotals } from '../sales/totals';
import { fullName, person } from '../users/person';

/** A part of an export; its first row names the columns. */
export interface Table {
  title: string;
  rows: (string | number)[][];
}

type Filters = ExportRequest['filters'];

/** The first and the last day of the exported sales. */
function period({ organization: { timezone }, now }: MemberCall, filters: Filters): [string, string] {
  const { sales_date_range: range, sales_start_date: first = '', sales_end_date: last = '' } = filters;
  if (range === 'custom') return [first, last];
  const days = Number.parseInt(range, 10);
  return [dayIn(timezone, Date.parse(now) - (days - 1) * dayMs), dayIn(timezone, now)];
}

export function salesTable(call: MemberCall, filters: Filters): Table {
  const { data, organization, standing } = call;
  const [first, last] = period(call, filters);
  const heads = ['Date', 'Reference', 'Store', 'Customer', 'Sold by', 'Items', 'Units'];
  const sums = ['Total', 'Paid', 'Refunded', 'Due'].map((name) => `${name} (${organization.currency})`);
  const rows = salesOf(data, standing.stores).flatMap((sale) => {
    const day = saleDay(sale, organization);
    if (day < first || day > last) return [];
    const totals = saleTotals(data, sale);
    const customer = data.customers.get(sale.customer);
    return [
      [
        day,
        sale.sale_ref,
        data.stores.get(sale.store)?.name ?? '',
        customer ? fullName(customer) : '',
        person(data, sale.sold_by)?.full_name ?? '',
        sale.items.map(({ title, quantity }) => `${quantity} x ${title}`).join('; '),
        totals.quantity,
        totals.total_price,
        totals.amount_paid,
        totals.amount_refunded,
        totals.amount_due,
        totals.status,
      ],
    ];
  });
  return { title: `Sales ${first} to ${last}`, rows: [[...heads, ...sums, 'Status'], ...rows] };
}

export function inventoryTable({ data, organization, standing, user }: MemberCall, filters: Filters): Table {
  const stores =
    filters.inventory_scope === 'all'
      ? standing.stores
      : [currentStoreOf(data, user.id, standing)].flatMap((store) => store ?? []);
  const rows = stockedVariants(data, stores).map(({ store, product, variant }) => {
    const { quantity, available_qty, reserved_qty, low_stock_threshold } = inventoryOf(data, store, variant.id);
    return [
      data.stores.get(store)?.name ?? '',
      names(product, variant).label,
      variant.sku,
      variant.barcode ?? '',
      variant.price.final,
      quantity,
      available_qty,
      reserved_qty,
      low_stock_threshold,
    ];
  });
  const heads = ['Store', 'Product', 'SKU', 'Barcode', `Price (${organization.currency})`];
  return { title: 'Inventory', rows: [[...heads, 'On hand', 'Available', 'Reserved', 'Low at'], ...rows] };
}
