import { tellMeanwhile } from '@/core/alerts/tell-meanwhile';
import { readAfterwards } from '@/core/requests/caller';
import { getSessionGeneration } from '@/core/requests/session';
import type { CustomerSale } from '@/records/customer';
import type { Sale } from '@/records/sale';
import { salesApi } from './api';
import { customerApi } from './customers/api';
import { getSaleItemVariantId } from './returns/return-rules';
import { entryInWords, recordsLike, type SaleEntry } from './sale-entry';
import { getSaleStoreId } from './sale-store';

/** So soon nobody comes back for the same. */
export const SAME_VISIT_MS = 15 * 60_000;
/** Hardly anybody has more that are open. */
const MOST_SALES = 3;

type Came = Pick<ReturnType<typeof recordsLike>[number], 'id' | 'at'>;

/** What has come on sales while this phone recorded something there: whoever used it then has read of it. */
const read = new Set<string>();
const asRead = (id: string) => `${id} in session ${getSessionGeneration()}`;

/**
 * A customer may have several open sales, and two people enter the same payment, hand-over or return, each on another one.
 * `came` is what this one was recorded as.
 */
export async function tellOnOtherSales(
  sale: Sale,
  entry: SaleEntry,
  came: Came[],
  formatAmount: (amount: number) => string,
) {
  for (const { id } of came) read.add(asRead(id));
  const at = came.at(-1)?.at ?? 0;
  const customerId = sale.customer?.id ?? 0;
  if (!customerId || !at) return;
  const variants = sale.items.filter(({ id }) => entry.goods[id]).map(getSaleItemVariantId);

  async function findOn(saleId: number, storeId: number) {
    const other = await salesApi.detail(saleId, storeId, { quiet: 'all' });
    const alike = other.items.filter((item) => variants.includes(getSaleItemVariantId(item)));
    const goods = Object.fromEntries(alike.map(({ id }) => [id, 1]));
    return recordsLike(other, { ...entry, goods }, formatAmount)
      .filter((one) => !read.has(asRead(one.id)) && Math.abs(one.at - at) < SAME_VISIT_MS)
      .filter(({ has }) => (entry.amount && has.money === entry.amount) || alike.some(({ id }) => has.goods[id]))
      .map(({ words }) => [other.sale_ref, ...words]);
  }
  async function find() {
    const { recent_sales } = await customerApi.detail(customerId, 'all');
    // What the customer has just bought besides has come with its own money and goods.
    const isNew = ({ sold_at }: CustomerSale) => at - Date.parse(sold_at ?? '') < SAME_VISIT_MS;
    const others = recent_sales.filter((one) => one.id !== sale.id && !isNew(one)).slice(0, MOST_SALES);
    const found: Awaited<ReturnType<typeof findOn>> = [];
    // One by one: the next customer's calls come first.
    for (const { id, store } of others) found.push(...(await findOn(id, getSaleStoreId(store))));
    return found;
  }
  const found = await readAfterwards(find).catch(() => []);
  await tellMeanwhile(undefined, [[entryInWords(sale, entry, formatAmount)], ...found], 'take one back');
}
