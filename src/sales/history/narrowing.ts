import { useMemo } from 'react';
import { type DaySpan, isWithin, useDateWindow } from '@/core/date-window';
import { readTime } from '@/core/formats/calendar-day';
import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { searchFor, searchTextOf } from '@/pages/list-items';
import type { Sale } from '@/records/sale';
import type { STATUS_TABS } from '../sale-words';

type StatusChoice = (typeof STATUS_TABS)[number];

/** The choices of the filter sheet. Absent and "all" mean no filter. */
export interface SalesFilterValues {
  /** The id of a seller. */
  soldBy?: string;
  fulfillment_status?: string;
  payment_status?: string;
}

/** All filters of the history. */
export interface Narrowing extends DaySpan {
  status: StatusChoice;
  search: string;
  filter: SalesFilterValues;
}

export const getSaleDate = ({ sold_at }: Pick<Sale, 'sold_at'>) => readTime(sold_at);

const STATUS_WORDS: Record<StatusChoice, string[]> = {
  all: [''],
  completed: ['completed'],
  active: ['active'],
  reversed: ['returned', 'reversed'],
};

/** A sale with the texts and figures that a search compares at each key. */
interface ListedSale {
  sale: Sale;
  date?: Date;
  text: string;
}

const listed = (sale: Sale): ListedSale => ({
  sale,
  date: getSaleDate(sale),
  text: searchTextOf([
    sale.title,
    sale.sale_ref,
    sale.customer?.full_name,
    ...sale.items.flatMap(({ product_title, title }) => [product_title, title]),
  ]),
});

/** Whether all sales of the chosen days are loaded: sales come newest first, so an older one means yes. */
export function useHasAllDays(sales: Sale[], days: DaySpan): boolean {
  const { start } = useDateWindow(days);
  const last = sales.at(-1);
  const oldest = last && getSaleDate(last);
  return Boolean(start && oldest && oldest < start);
}

const timeOf = ({ date }: ListedSale) => date?.getTime() ?? 0;

const isChosen = (value: unknown, choice = 'all') => choice === 'all' || String(value) === choice;

/** A sale with a refund can have an open balance too, and then matches both filters. */
function paymentStates({ payment_status, net_paid, amount_due }: Sale): string[] {
  if (payment_status !== 'refunded' && payment_status !== 'partial_refunded') return [payment_status];
  return amount_due > 0 ? ['refunded', net_paid > 0 ? 'partial' : 'unpaid'] : ['refunded'];
}

/** The sales that pass all filters, newest first. */
export function useFilteredSales(sales: Sale[], { status, date, from, to, search, filter }: Narrowing): Sale[] {
  const window = useDateWindow({ date, from, to });
  // By hand: the compiler would read and sort thousands of sales anew with each key.
  const newestFirst = useMemo(() => sales.map(listed).sort((a, b) => timeOf(b) - timeOf(a)), [sales]);
  return useMemo(() => {
    const chosen = newestFirst.filter(
      ({ sale, date: soldAt }) =>
        STATUS_WORDS[status].some((word) => sale.status.toLowerCase().includes(word)) &&
        isWithin(soldAt, window) &&
        isChosen(sale.sold_by?.id ?? '', filter.soldBy) &&
        isChosen(sale.fulfillment_status, filter.fulfillment_status) &&
        paymentStates(sale).some((state) => isChosen(state, filter.payment_status)),
    );
    const texts = chosen.map(({ text }) => text);
    return searchFor(chosen, texts, search).map(({ sale }) => sale);
  }, [newestFirst, status, window, search, filter]);
}

/** Units and money, less what came back. */
export const salesTotals = (sales: Sale[]) => ({
  money: roundMoney(sumOf(sales, ({ amount_paid, amount_refunded }) => amount_paid - amount_refunded)),
  units: sumOf(sales, ({ items }) => sumOf(items, ({ delivered_qty, returned_qty }) => delivered_qty - returned_qty)),
});
