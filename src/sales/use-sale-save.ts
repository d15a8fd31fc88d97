import { useConnection } from '@/core/alerts/alert-context';
import { queryKeys } from '@/core/cache/query-keys';
import { staleAfterSale, stockKeys } from '@/core/cache/stale-keys';
import { aliasDate } from '@/core/formats/dates';
import { isSame } from '@/core/formats/lists';
import { getUserName } from '@/core/formats/people';
import { inWords } from '@/core/formats/text';
import { useWrite } from '@/core/query-hooks';
import { isNoReply, UnsentError } from '@/core/requests/api-error';
import { holdCaller } from '@/core/requests/caller';
import { bookOnce, isRefusal } from '@/core/requests/once/book-once';
import type { Sale } from '@/records/sale';
import type { SalePayload } from '@/records/sale-requests';
import { salesApi } from './api';
import { customerKeys, renewCustomer } from './customers/queries';
import { getSaleItemVariantId, isTakenBack } from './returns/return-rules';
import { createSaleIdempotencyKey, isSaleUnanswered, type SaleInHand, triedSale } from './sale-keys';

export const SALE_ONLINE_ONLY_MESSAGE =
  'Sale was not created. Connect to the internet and try again. Your cart is unchanged.';

const BEFORE_REPEAT_MS = 1000;
/** Clocks differ, by hours where one is set to another time zone. */
const BEFORE_MS = 3 * 60 * 60_000;

/** Where the answer got lost, the backend is asked again under the same key, and says what came of the call. */
async function untilAnswered<Result>(send: () => Promise<Result>): Promise<Result> {
  const checkCaller = await holdCaller();
  try {
    return await send();
  } catch (lost) {
    if (!isNoReply(lost) || lost instanceof UnsentError) throw lost;
    await new Promise((resolve) => setTimeout(resolve, BEFORE_REPEAT_MS));
    return checkCaller()
      .then(send)
      .catch((error) => {
        throw isRefusal(error) ? error : lost;
      });
  }
}

/** An earlier try may have made it, and somebody else have changed it since. The customer waits, so it has to come soon. */
const readAnew = (made: Sale, storeId: number) =>
  salesApi.detail(made.id, storeId, { quiet: 'all', limitMs: 3000 }).catch(() => made);

/** What is sold goes along with its sale: by the time that is sent, the seller may have turned to the next cart. */
type Sold = SaleInHand & {
  sale: SalePayload;
  /** Removes what was sold from where it lay. It must not fail. */
  clearAway?: () => Promise<void>;
};

/** A sale is never kept for later: without a connection it fails before anything is sent. */
export function useSaleSave(storeId: number) {
  const { isOnline } = useConnection();

  /** Two guests may buy the same, and both answers get lost: whoever sees that one sale is there can tell which one is missing. */
  async function sayLikeIt({ store, items, total_price, customer }: SalePayload, since: number, senders: unknown[]) {
    const goods = items.map(({ variant_id }) => variant_id);
    // Not everybody may see them.
    const latest = await salesApi.since(store, since - BEFORE_MS).catch(() => []);
    const like = latest.filter(
      (made) =>
        !isTakenBack(made) &&
        made.total_price === total_price &&
        // A colleague may have entered it without the customer.
        (!customer || !made.customer || made.customer.id === customer) &&
        isSame(made.items.map(getSaleItemVariantId), goods),
    );
    // Of a piece that many buy there may be more than the phone shows: the one that was sent then comes first.
    const distance = ({ sold_at }: Sale) => Math.abs(Date.parse(sold_at) - since);
    const lines = like
      .sort((one, other) => distance(one) - distance(other))
      .map(({ sale_ref, customer: buyer, sold_by, sold_at }) =>
        inWords([sale_ref, buyer && `for ${buyer.full_name}`, `by ${getUserName(sold_by)}`, aliasDate(sold_at, true)]),
      );
    if (!lines.length) return undefined;
    return {
      words: `If you mean one of those that are there by now, it counts only once. If it is not among them, it is another one:\n\n${lines.join('\n')}`,
      isOfOthers: !like.some(({ sold_by }) => senders.includes(sold_by?.id)),
    };
  }

  return useWrite({
    send: ({ sale, clearAway, ...inHand }: Sold, ask) => {
      const tried = triedSale(sale.store, sale, inHand);
      const isRepeat = isSaleUnanswered(tried);
      return bookOnce({
        ...tried,
        ask,
        newKey: createSaleIdempotencyKey,
        sayCame: (since, senders) => sayLikeIt(sale, since, senders),
        // Which sale failed has to be clear by then: one like it may have been made before.
        send: async (key) => {
          if (!isOnline) throw new UnsentError(undefined, SALE_ONLINE_ONLY_MESSAGE);
          const made = await untilAnswered(() => salesApi.create(sale.store, sale, key));
          return (await isRepeat) ? readAnew(made, sale.store) : made;
        },
        onDone: clearAway,
      });
    },
    patch: (cache, { customer }, { sale }) => customer && void renewCustomer(cache, sale.store, customer.id),
    stale: ({ sale }, made) => [...staleAfterSale(sale.store), ...(made ? [] : [customerKeys.list(sale.store)])],
    // The store's rules come with the user.
    doubtful: [...stockKeys(storeId), queryKeys.auth.index],
  });
}
