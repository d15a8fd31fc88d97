import { isSinceYesterday } from '@/core/formats/dates';
import { getSessionGeneration } from '@/core/requests/session';
import { withTimeLimit } from '@/core/with-time-limit';
import { productApi } from '@/products/api';
import { arrivalsIn } from '@/products/stock/others-moves';
import type { PurchaseOrderLine } from '@/records/purchase-order';

/** On a slow line, goods are received by what their order knows. */
const PATIENCE_MS = 3000;

const nothingYet = () => ({
  session: getSessionGeneration(),
  /** What came in by an order from here. */
  own: [] as { variant: number; units: number; at: string }[],
  /** Arrivals of which the user has read. */
  read: new Set<number>(),
});

let known = nothingYet();

function knownNow() {
  if (known.session !== getSessionGeneration()) known = nothingYet();
  return known;
}

export function noteOwnArrival({ retailer_variant: variant }: PurchaseOrderLine, units: number) {
  if (variant) knownNow().own.push({ variant, units, at: new Date().toISOString() });
}

type ArrivedLately = { lineId: number; words: string; markRead: () => void };

/**
 * What others have brought into the store since yesterday, by whichever way: the parcel at hand may be in it, received on
 * this order or another one, counted, or entered by hand.
 */
export async function arrivedLately(storeId: number | undefined, lines: PurchaseOrderLine[]): Promise<ArrivedLately[]> {
  const { own, read } = knownNow();
  const find = async ({ id: lineId, title, retailer_variant: variant }: PurchaseOrderLine) => {
    if (!storeId || !variant) return [];
    const moves = await withTimeLimit(productApi.latestMoves(storeId, variant), PATIENCE_MS).catch(() => []);
    const mine = own.filter((one) => one.variant === variant && isSinceYesterday(one.at)).map(({ units }) => units);
    return arrivalsIn(moves).flatMap(({ id, units, words }): ArrivedLately[] => {
      if (read.has(id)) return [];
      if (mine.includes(units)) {
        mine.splice(mine.indexOf(units), 1);
        return [];
      }
      return [{ lineId, words: `${title}: ${words}`, markRead: () => read.add(id) }];
    });
  };
  return (await Promise.all(lines.map(find))).flat();
}
