import dayjs from 'dayjs';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { cents, sum } from '../core/money';
import { expensesIn } from '../expenses/figures';
import { budgetRecord, isFor, isOpenTo } from '../expenses/records';
import { templatesOf } from '../expenses/setup';
import { agedStock } from '../insights/inventory';
import type { ReportScope } from '../insights/scope';
import { costOf, debtsIn, soldIn } from '../insights/sold';
import { lateOrders, ordersOf } from '../insights/suppliers';
import { inventoryOf, isLow, movementsOf, worthOf } from '../inventory/stock';
import { names, type StockedVariant, stockedVariants } from '../products/records';
import { receivedOf } from '../purchases/records';
import { saleDay } from '../sales/figures';
import type { SaleItemRow, SaleRow } from '../sales/rows';
import { netPrice, unitsOf } from '../sales/totals';
import { type Facet, type Key, kindOf } from './names';

/** A line of the books: what it can be found by, and what it comes to. */
export type Row = Partial<Record<Facet, Key | null | (Key | null | undefined)[]>> & {
  day?: string;
  /** The moment, where more than the day is known. */
  at?: string;
  /** The sale, the order or whatever else it is a part of, and how a list calls that. */
  of?: Key;
  title?: string;
  status?: string | string[];
} & Partial<Record<Column, number>>;

export type Column = 'money' | 'units' | 'profit' | 'reserved' | 'price' | 'ordered';

export interface Table {
  /** What it can be narrowed to beside stores. */
  facets: string;
  rows: (data: Data, scope: ReportScope) => Row[];
}

const goods = 'product size colour';

const factsOf = (sale: SaleRow, { organization }: ReportScope) => ({
  ...{ customer: sale.customer, seller: sale.sold_by, store: sale.store },
  ...{ day: saleDay(sale, organization), at: sale.sold_at, of: sale.sale_ref },
});

function goodsOf(data: Data, { variant: id, product_title }: Pick<SaleItemRow, 'variant' | 'product_title'>) {
  const variant = data.variants.get(id);
  const product = data.products.get(variant?.product);
  return variant && product ? kindOf(product, variant) : { product: product_title };
}

/** What customers keep or still get of each line of their sales. */
export const sold: Table = {
  facets: `${goods} customer seller method`,
  rows: (data, scope) =>
    soldIn(data, scope).flatMap(({ sale, totals: { status } }) => {
      const method = data.payments.where('sale', sale.id).map((payment) => payment.method);
      return sale.items.map((item) => {
        const units = unitsOf(data, item);
        const money = sale.free ? 0 : netPrice(item, units);
        const profit = cents(money - costOf(data, item));
        const kept = units.sold - units.returned - units.released;
        return { ...factsOf(sale, scope), ...goodsOf(data, item), method, status, money, profit, units: kept };
      });
    }),
};

/** The money that moved for sales, less what went back the same way. An exchange moves none. */
export const paid: Table = {
  facets: 'method customer seller',
  rows: (data, scope) =>
    soldIn(data, scope).flatMap(({ sale, totals: { status } }) => {
      const moved = data.payments.where('sale', sale.id).filter(({ method }) => method !== 'exchange');
      return moved.map(({ method, type, amount }) => {
        return { ...factsOf(sale, scope), method, status, money: type === 'sale' ? amount : -amount };
      });
    }),
};

export const owed: Table = {
  facets: 'customer seller',
  rows: (data, scope) => debtsIn(data, scope).map(({ sale, due }) => ({ ...factsOf(sale, scope), money: due })),
};

/** What belongs to no store counts for each. */
export const spent: Table = {
  facets: 'purpose',
  rows: (data, scope) =>
    expensesIn({ data, ...scope }, scope.store).map(({ id, title, status, ...row }) => ({
      purpose: [data.expenseCategories.get(row.category)?.name, title, data.expenseVendors.get(row.vendor)?.name],
      store: row.store ?? scope.stores,
      day: row.expense_date,
      of: id,
      ...{ title, status, money: row.amount },
    })),
};

/** What will have to be paid: expenses that nobody has approved yet, and what comes back by itself. */
export const bills: Table = {
  facets: 'purpose',
  rows: (data, scope) => [
    ...spent.rows(data, scope).filter(({ status }) => status === 'pending'),
    ...templatesOf({ data, ...scope }, scope.store)
      .filter(({ is_active }) => is_active)
      .map(({ id, title, category_name, next_due_date, amount }) => ({
        purpose: [category_name, title],
        of: id,
        title: `${title}, due on ${dayjs(next_due_date).format('D MMM')}`,
        ...{ status: 'due', money: Number(amount) },
      })),
  ],
};

/** What is left of them in their month, quarter or year, and what they were. */
export const budgets: Table = {
  facets: 'purpose',
  rows: (data, { organization, standing, store }) =>
    data.expenseBudgets
      .where('organization', organization.id)
      .filter((row) => isOpenTo(standing, row.store) && isFor(store, row.store))
      .map((row) => budgetRecord(data, row))
      .map(({ id, category_name: title, remaining, amount }) => {
        return { purpose: title, of: id, title, money: Number(remaining), price: Number(amount) };
      }),
};

/** Each size and colour on the shelves as it is right now, and whether some of it lay there when the period ended. */
export const stocked: Table = {
  facets: goods,
  rows(data, scope) {
    const { expired, expiring } = agedStock(data, scope);
    return stockedVariants(data, scope.stores).map(({ store, product, variant }) => {
      const stock = inventoryOf(data, store, variant.id);
      const { available_qty: units, reserved_qty: reserved } = stock;
      const moves = movementsOf(data, store, variant.id);
      const then = moves.filter(({ created_at }) => dayIn(scope.organization.timezone, created_at) <= scope.last);
      const isThis = (one: StockedVariant) => one.store === store && one.variant === variant;
      const states = {
        ...{ out: units <= 0, low: isLow(stock), expired: expired.some(isThis), expiring: expiring.some(isThis) },
        kept: sum(then, ({ on_hand }) => on_hand) > 0,
      };
      return {
        ...kindOf(product, variant),
        ...{ store, of: `${store} ${variant.id}`, title: names(product, variant).label },
        status: Object.entries(states).flatMap(([state, isSo]) => (isSo ? state : [])),
        ...{ units, reserved, price: variant.price.final, money: worthOf(data, moves) },
      };
    });
  },
};

/** What was written off because it got damaged or lost. */
export const ruined: Table = {
  facets: goods,
  rows: (data, { organization, stores }) =>
    data.movements
      .filter(({ store, reason_code }) => stores.includes(store) && ['damaged', 'lost'].includes(reason_code))
      .map((move) => ({
        ...goodsOf(data, { variant: move.variant, product_title: '' }),
        ...{ store: move.store, of: move.id, status: move.reason_code, units: -move.on_hand },
        ...{ day: dayIn(organization.timezone, move.created_at), money: -worthOf(data, [move]) },
      })),
};

/** What was ordered from suppliers and not called off, with the units that are still to come. */
export const ordered: Table = {
  facets: `${goods} supplier order`,
  rows(data, scope) {
    const late = lateOrders(data, scope);
    return ordersOf(data, scope).flatMap((order) =>
      data.purchaseOrderLines.where('order', order.id).map((line) => ({
        ...kindOf(line.goods.product, line.goods.variant),
        ...{ supplier: order.supplier, store: order.store, order: order.id },
        day: dayIn(scope.organization.timezone, order.submitted_at ?? ''),
        of: order.reference,
        status: [order.status, ...(late.includes(order) ? ['late'] : [])],
        money: line.quantity * Number(line.unit_price),
        ordered: line.quantity,
        units: line.quantity - receivedOf(data, line),
      })),
    );
  },
};

/** Goods that customers brought back, unless somebody said no to it. */
export const returned: Table = {
  facets: `${goods} customer`,
  rows: (data, { organization, stores }) =>
    data.returns
      .filter(({ store, status }) => stores.includes(store) && status !== 'rejected')
      .flatMap(({ id, store, status, created_at, items, ...row }) => {
        const sale = data.sales.get(row.sale);
        const day = dayIn(organization.timezone, created_at);
        return (sale?.items ?? [])
          .filter(({ id }) => items.some(({ line }) => line === id))
          .map((item) => ({ ...goodsOf(data, item), customer: sale?.customer ?? null, store, day, of: id, status }));
      }),
};

export const known: Table = {
  facets: 'customer',
  rows: (data, { organization, stores }) =>
    stores
      .flatMap((store) => data.customers.where('store', store))
      .map(({ id, store, created_at }) => ({
        customer: id,
        store,
        of: id,
        day: dayIn(organization.timezone, created_at),
        status: 'kept',
      })),
};

/** Who came to work, and how the clock judged it. */
export const attended: Table = {
  facets: 'seller',
  rows: (data, { organization, stores }) =>
    data.attendanceSessions
      .filter(({ store }) => stores.includes(store))
      .map(({ membership, store, clock_in_at, status }) => {
        const day = dayIn(organization.timezone, clock_in_at);
        return { seller: data.members.get(membership)?.user ?? null, store, day, of: membership, status };
      }),
};
