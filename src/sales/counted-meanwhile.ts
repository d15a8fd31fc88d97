import { tellUntilRead } from '@/core/alerts/tell-until-read';
import { sumOf } from '@/core/formats/lists';
import { inWords } from '@/core/formats/text';
import { readAfterwards, whileHere } from '@/core/requests/caller';
import { withTimeLimit } from '@/core/with-time-limit';
import { productApi } from '@/products/api';
import { entriesFor } from '@/products/stock/others-moves';
import { isSetOnlyStockReason, SET_ONLY_STOCK_REASONS } from '@/products/stock/stock-reasons';
import type { Sale } from '@/records/sale';
import { itemName } from './item-name';
import { getSaleItemVariantId } from './returns/return-rules';
import { goodsIn, idOf } from './sale-entry';

type Moved = {
  /** By now its user may serve the next customer. */
  about?: string;
  storeId: number;
  goods: { variant: number; name: string; units?: number }[];
  /** When somebody began to serve the customer, by this phone's clock. */
  begunAt: number;
  /** When it was booked, by the backend's clock. */
  bookedAt?: number;
  /** It may have been booked by an earlier try, long before the answer. */
  isRepeat?: boolean;
  isReturn?: boolean;
};

/** Those lines of a sale of which there are units, by the line's id. */
export const goodsOf = ({ items }: Sale, units: Record<number, number>) =>
  items
    .filter(({ id }) => units[id])
    .map((item) => ({ variant: getSaleItemVariantId(item), name: itemName(item), units: units[item.id] }));

/** For goods that were sold and can't be booked, since they are no longer there. */
export const COUNT_IN = 'have it counted again together with that, then try again';

const APPROVE_FIRST = 'it counts twice: approve this first, then have it counted again';

/** As such a colleague may enter by hand what a customer has brought back: then it is just as many. */
const BROUGHT_BACK = ['restocked', 'expired', 'other'];

/** More have hardly been moved while one customer was served. */
const MOVES_READ = 10;
/** So long a customer walks around with goods, or they lie at the till, before anybody enters them. */
const CARRIED_MS = 5 * 60_000;
/** So long what a customer has brought back lies in the stock room, entered there by hand, before its return is. */
const LAIN_MS = 60 * 60_000;
/** So long a decision waits for what is looked for before. */
export const PATIENCE_MS = 5000;

/**
 * Goods have left the shelf, or are back on it, before that is booked. Whoever counts the shelf meanwhile, misses them or
 * finds a broken one, has entered them once already. Gives such entries, and what to do about them.
 */
export async function countedMeanwhile(
  { about, storeId, goods, begunAt, bookedAt, isRepeat, isReturn }: Moved,
  remedy = 'it counts twice: have it counted again',
  isDone = false,
) {
  const reasons = [...SET_ONLY_STOCK_REASONS, ...(isReturn ? ['damaged', ...BROUGHT_BACK] : ['lost'])];
  const since = (bookedAt && !isRepeat ? bookedAt - (Date.now() - begunAt) : begunAt) - CARRIED_MS;
  const sinceBack = isReturn ? since - LAIN_MS : since;
  const entries: string[] = [];
  // One by one: the next customer's calls come first. Units of several prices have lines of their own.
  for (const { variant, name } of new Map(goods.map((one) => [one.variant, one])).values()) {
    const units = sumOf(goods, (one) => (one.variant === variant && one.units) || 0);
    const read = () => productApi.latestMoves(storeId, variant, sinceBack, MOVES_READ);
    const latest = await (isDone ? readAfterwards(read) : read().catch(read)).catch(() => []);
    const moves = latest.filter(({ created_at, reason_code, qty_delta_on_hand }) => {
      const at = Date.parse(created_at);
      const isSame = !isSetOnlyStockReason(reason_code) && Math.abs(Number(qty_delta_on_hand)) === units;
      const isMeant = isSame || !BROUGHT_BACK.includes(`${reason_code}`);
      return isMeant && (isSame ? sinceBack : since) <= at && at <= (bookedAt ?? at);
    });
    entries.push(...entriesFor(moves, reasons).map((words) => `${inWords([about, name])}: ${words}`));
  }
  const what = isReturn ? 'what came back' : 'what the customer took';
  return entries.length ? `${entries.join('\n')}\n\nIf ${what} is in that already, ${remedy}.` : '';
}

/** What has lain in the store since its return was asked for: allowing that books it, else the customer has it back. */
function waitingGoods(storeId: number, sale: Sale, returnId: number): Moved {
  const asked = sale.records.find((record) => idOf(record) === `return ${returnId}`);
  const begunAt = Date.parse(asked?.created_at ?? '');
  return { storeId, goods: asked ? goodsOf(sale, goodsIn(asked)) : [], begunAt, isReturn: true };
}

/** Before a return is allowed. */
export const countedSinceReturn = (...asked: Parameters<typeof waitingGoods>) =>
  withTimeLimit(countedMeanwhile(waitingGoods(...asked), APPROVE_FIRST), PATIENCE_MS).catch(() => '');

/** Once it was decided on, where nobody could tell before. */
export const tellCountedIn = (isRejected: boolean, ...asked: Parameters<typeof waitingGoods>) =>
  tellCounted(waitingGoods(...asked), isRejected ? 'have it counted again once the customer has it back' : undefined);

/** For whoever has booked them, or could not. */
export async function tellCounted(moved: Moved, remedy?: string) {
  const message = await whileHere(() => countedMeanwhile(moved, remedy, true)).catch(() => '');
  if (message) await tellUntilRead('Counted meanwhile', message);
}
