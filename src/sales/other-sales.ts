import { isRead, markRead } from '@/core/alerts/read-marks';
import { tellMeanwhile } from '@/core/alerts/tell-meanwhile';
import { sumOf } from '@/core/formats/lists';
import { lastDigits } from '@/core/formats/people';
import { plainText } from '@/core/formats/reads-alike';
import { readAfterwards, whileHere } from '@/core/requests/caller';
import { getCachedUserId } from '@/core/session/cached-user';
import type { Sale } from '@/records/sale';
import { salesApi } from './api';
import { customerApi } from './customers/api';
import { getSaleItemVariantId } from './returns/return-rules';
import { entryInWords, heldBack, recordsLike, type SaleEntry } from './sale-entry';
import { getSaleStoreId } from './sale-store';

/** So soon nobody comes back for the same. */
export const SAME_VISIT_MS = 15 * 60_000;
/** The money and goods of a sale come with it. */
export const SAME_MOMENT_MS = 2000;

/** So many of the store's sales are loaded at a time. */
export const LATEST = 3;

/** Two people may each have entered them as a new customer, spelled in two ways or only one with the number. */
export function isSameBuyer({ customer: one }: Sale, { customer: other }: Sale) {
  if (!one || !other) return false;
  const [number, others] = [lastDigits(one.phone), lastDigits(other.phone)];
  return number && others ? number === others : plainText(one.full_name) === plainText(other.full_name);
}

/** Of one size, which may stand on several lines of a sale. */
const unitsOf = ({ items }: Sale, goods: SaleEntry['goods'], variant?: number) =>
  sumOf(
    items.filter((item) => getSaleItemVariantId(item) === variant),
    ({ id }) => goods[id] ?? 0,
  );

type Came = Pick<ReturnType<typeof recordsLike>[number], 'id' | 'at'>;

/**
 * A customer may have several open sales, and two people enter the same payment, hand-over or return, each on another one.
 * `came` is what this one was recorded as, and `begunAt` when it was first entered: on a weak line long before.
 */
export async function tellOnOtherSales(
  sale: Sale,
  entry: SaleEntry,
  came: Came[],
  formatAmount: (amount: number) => string,
  begunAt: number,
) {
  for (const { id } of came) markRead(id);
  const at = came.at(-1)?.at ?? 0;
  const customerId = sale.customer?.id ?? 0;
  if (!customerId || !at) return;
  const since = at - Math.max(0, Date.now() - begunAt) - SAME_VISIT_MS;

  async function findOn({ records, ...found }: Sale) {
    // Nothing came of a return that was rejected.
    const other = { ...found, records: records.filter((record) => heldBack(record) !== 'rejected') };
    const soldAt = Date.parse(other.sold_at);
    const mayBeTwin = other.sold_by?.id !== (await getCachedUserId());
    const variants = other.items.map((item) => getSaleItemVariantId(item));
    const goods = Object.fromEntries(other.items.map(({ id }, at) => [id, unitsOf(sale, entry.goods, variants[at])]));
    // Whoever has seen their mistake has taken it back: it is no longer there twice.
    const back = entry.isReturn ? [] : recordsLike(other, { ...entry, isReturn: true }, formatAmount);
    const after = Math.max(since, ...back.map(({ at }) => at));
    return recordsLike(other, { ...entry, goods }, formatAmount)
      .filter((one) => !isRead(one.id) && after < one.at && one.at < at + SAME_VISIT_MS)
      .filter((one) => {
        const isSameGoods = variants.some((variant) => {
          const units = unitsOf(sale, entry.goods, variant);
          return units > 0 && unitsOf(other, one.has.goods, variant) === units;
        });
        // What the customer buys besides comes with its own money, unless a colleague has sold them what was kept for them.
        if (Math.abs(one.at - soldAt) < SAME_MOMENT_MS) return mayBeTwin && isSameGoods;
        return isSameGoods || (entry.amount && one.has.money === entry.amount);
      })
      .map(({ words }) => [other.sale_ref, ...words]);
  }
  async function find() {
    const found: Awaited<ReturnType<typeof findOn>> = [];
    const { recent_sales } = await readAfterwards(() => customerApi.detail(customerId, 'all'));
    const soldAt = Date.parse(sale.sold_at);
    const readLatest = () => salesApi.since(getSaleStoreId(sale.store), soldAt - SAME_VISIT_MS, LATEST);
    const latest = at - soldAt < SAME_VISIT_MS ? await readAfterwards(readLatest) : [];
    const twins = latest.filter((other) => isSameBuyer(other, sale) && other.customer?.id !== customerId);
    const others = [...twins, ...recent_sales].filter(({ id }) => id !== sale.id);
    // One by one: the next customer's calls come first.
    for (const { id, store } of others) {
      const read = () => salesApi.detail(id, getSaleStoreId(store), { quiet: 'all' });
      found.push(...(await findOn(await readAfterwards(read))));
    }
    return found;
  }
  const found = await whileHere(find).catch(() => []);
  await tellMeanwhile(undefined, [[entryInWords(sale, entry, formatAmount)], ...found], 'have one of them taken back');
}
