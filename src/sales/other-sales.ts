import { isRead, markRead } from '@/core/alerts/read-marks';
import { tellMeanwhile } from '@/core/alerts/tell-meanwhile';
import { sumOf } from '@/core/formats/lists';
import { lastDigits } from '@/core/formats/people';
import { plainText } from '@/core/formats/reads-alike';
import { inWords } from '@/core/formats/text';
import { readAfterwards, whileHere } from '@/core/requests/caller';
import { getCachedUserId } from '@/core/session/cached-user';
import type { Sale } from '@/records/sale';
import { salesApi } from './api';
import { customerApi } from './customers/api';
import { getSaleItemVariantId } from './returns/return-rules';
import { entryInWords, goodsIn, heldBack, idOf, recordsLike, type SaleEntry } from './sale-entry';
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

/** What an entry of this time may be the same as, since then, on others of the customer's sales. */
async function alikeElsewhere(
  sale: Sale,
  entry: SaleEntry,
  [since, at]: [since: number, at: number],
  formatAmount: (amount: number) => string,
  mayBe: (other: { sold_at?: string | null }) => boolean = () => true,
) {
  const customerId = sale.customer?.id;
  if (!customerId) return [];

  async function findOn({ records, ...found }: Sale) {
    // Nothing came of a return that was rejected.
    const other = { ...found, records: records.filter((record) => heldBack(record) !== 'rejected') };
    // Relatives may share a number, too.
    const buyer = other.customer?.id !== customerId && `for ${other.customer?.full_name}`;
    const soldAt = Date.parse(other.sold_at);
    const mayBeTwin = other.sold_by?.id !== (await getCachedUserId());
    const variants = other.items.map((item) => getSaleItemVariantId(item));
    const goods = Object.fromEntries(other.items.map(({ id }, at) => [id, unitsOf(sale, entry.goods, variants[at])]));
    // Whoever has seen their mistake has taken it back: it is no longer there twice.
    const back = entry.isReturn ? [] : recordsLike(other, { ...entry, isReturn: true }, formatAmount);
    const after = Math.max(since, ...back.map(({ at }) => at));
    return recordsLike(other, { ...entry, goods }, formatAmount)
      .filter((one) => after < one.at && one.at < at + SAME_VISIT_MS)
      .filter((one) => {
        const isSameGoods = variants.some((variant) => {
          const units = unitsOf(sale, entry.goods, variant);
          return units > 0 && unitsOf(other, one.has.goods, variant) === units;
        });
        // What the customer buys besides comes with its own money, unless a colleague has sold them what was kept for them.
        if (Math.abs(one.at - soldAt) < SAME_MOMENT_MS) return mayBeTwin && isSameGoods;
        return isSameGoods || (entry.amount && one.has.money === entry.amount);
      })
      .map(({ id, words }) => ({ id, words: [other.sale_ref, buyer, ...words] }));
  }

  const { recent_sales } = await readAfterwards(() => customerApi.detail(customerId, 'all'));
  const soldAt = Date.parse(sale.sold_at);
  const readLatest = () => salesApi.since(getSaleStoreId(sale.store), soldAt - SAME_VISIT_MS, LATEST);
  const latest = at - soldAt < SAME_VISIT_MS ? await readAfterwards(readLatest) : [];
  const twins = latest.filter((other) => isSameBuyer(other, sale) && other.customer?.id !== customerId);
  const found: Awaited<ReturnType<typeof findOn>> = [];
  // One by one: the next customer's calls come first.
  for (const { id, store } of [...twins, ...recent_sales.filter(mayBe)].filter((other) => other.id !== sale.id)) {
    const read = () => salesApi.detail(id, getSaleStoreId(store), { quiet: 'all' });
    found.push(...(await findOn(await readAfterwards(read))));
  }
  return found;
}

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
  const at = came.at(-1)?.at;
  if (!at) return;
  const since = at - Math.max(0, Date.now() - begunAt) - SAME_VISIT_MS;
  const found = await whileHere(() => alikeElsewhere(sale, entry, [since, at], formatAmount)).catch(() => []);
  const others = found.filter(({ id }) => !isRead(id)).map(({ words }) => words);
  // A return can't be taken back, only refused while it waits.
  const remedy = entry.isReturn
    ? 'have one of them rejected, or its sale entered again'
    : 'have one of them taken back';
  await tellMeanwhile(undefined, [[entryInWords(sale, entry, formatAmount)], ...others], remedy);
}

/** A sale may have been entered twice, and each of the two brought back. Nothing where that isn't so. */
export async function returnedElsewhere(sale: Sale, returnId: number, formatAmount: (amount: number) => string) {
  const asked = sale.records.find((record) => idOf(record) === `return ${returnId}`);
  if (!asked) return '';
  const at = Date.parse(asked.created_at);
  const isTwin = ({ sold_at }: { sold_at?: string | null }) =>
    Math.abs(Date.parse(sold_at ?? '') - Date.parse(sale.sold_at)) < SAME_VISIT_MS;
  const entry = { isReturn: true, goods: goodsIn(asked) };
  const found = await alikeElsewhere(sale, entry, [at - SAME_VISIT_MS, at], formatAmount, isTwin);
  const told = found.map(({ words }) => inWords(words)).join('; ');
  return told && `On another sale of this customer there is also: ${told}.`;
}
