import { useConnection } from '@/core/alerts/alert-context';
import { isRead, markRead } from '@/core/alerts/read-marks';
import { tellMeanwhile } from '@/core/alerts/tell-meanwhile';
import { queryKeys } from '@/core/cache/query-keys';
import { staleAfterSale, stockKeys } from '@/core/cache/stale-keys';
import { useAppSettings } from '@/core/display-settings';
import { aliasDate } from '@/core/formats/dates';
import { getUserName } from '@/core/formats/people';
import { inWords } from '@/core/formats/text';
import { useWrite } from '@/core/query-hooks';
import { isNoReply, isRefusal, UnsentError } from '@/core/requests/api-error';
import { holdCaller, readAfterwards, tellAfterwards } from '@/core/requests/caller';
import { bookOnce, type Sight } from '@/core/requests/once/book-once';
import { getCachedUserId } from '@/core/session/cached-user';
import { withTimeLimit } from '@/core/with-time-limit';
import { usePlace } from '@/core/workspace/use-place';
import type { Sale } from '@/records/sale';
import type { SalePayload } from '@/records/sale-requests';
import { salesApi } from './api';
import { COUNT_IN, tellCounted } from './counted-meanwhile';
import { customerKeys, renewCustomer } from './customers/queries';
import { itemName } from './item-name';
import { isSameBuyer, LATEST, SAME_VISIT_MS } from './other-sales';
import { lastKnownSale } from './read-sale';
import { getSaleItemVariantId, isTakenBack } from './returns/return-rules';
import { createSaleIdempotencyKey, type SaleInHand, triedSale } from './sale-keys';

export const SALE_ONLINE_ONLY_MESSAGE =
  'Sale was not created. Connect to the internet and try again. Your cart is unchanged.';

const SOLD_MEANWHILE =
  'The same was sold meanwhile, so this was not sent again. Your first try may have been done: see whether it is there.';
const BEFORE_REPEAT_MS = 1000;
/** Clocks differ, by hours where one is set to another time zone. */
const BEFORE_MS = 3 * 60 * 60_000;
/** The customer waits. */
const LOOK_MS = 10_000;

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

const isIn = (made: Sale) => (line: SalePayload['items'][number]) =>
  made.items.some((item) => getSaleItemVariantId(item) === line.variant_id && item.returned_qty < item.quantity);
const isPart = (made: Sale, { items }: SalePayload) => !items.every(isIn(made));

/**
 * A colleague may have entered the same at another price, without the customer, or with what they bought besides. Of one
 * customer, they may have entered only a part.
 */
const isLike = (made: Sale, sold: SalePayload) =>
  !isTakenBack(made) &&
  (!sold.customer || !made.customer || made.customer.id === sold.customer) &&
  (sold.customer && made.customer ? sold.items.some(isIn(made)) : !isPart(made, sold));

/** What is like a sale that got no answer: whoever sees that can tell whether theirs is missing. */
function salesLike(sold: SalePayload, formatAmount: (amount: number) => string): Sight<Sale[]> {
  let sent: number[] = [];
  let user: number | undefined;
  const isOfOthers = (made: Sale) => made.sold_by?.id !== user && isLike(made, sold);
  const wordsOf = ({ sale_ref, items, customer, total_price, amount_paid, sold_by, sold_at }: Sale) => [
    sale_ref,
    items.map((item) => `${item.quantity} ${itemName(item)}`).join(', '),
    customer ? `for ${customer.full_name}` : sold.customer !== undefined && 'without a customer',
    `${formatAmount(total_price)} (${formatAmount(amount_paid)} paid)`,
    `by ${getUserName(sold_by)}`,
    aliasDate(sold_at, true),
  ];
  // Of a piece that many buy there may be more than the phone shows: what was sent then comes first.
  const distance = ({ sold_at }: Sale) => Math.min(...sent.map((moment) => Math.abs(Date.parse(sold_at) - moment)));
  return {
    // The customer waits: it is looked for after a lost answer only, and may never come through.
    read: async (earlier) => {
      if (!earlier) return [];
      sent = earlier.moments;
      const known = earlier.before as Partial<typeof lastKnownSale> | undefined;
      const after = Math.max(Math.min(...sent) - BEFORE_MS, known?.at ?? 0);
      const made = await withTimeLimit(salesApi.since(sold.store, after), LOOK_MS).catch(() => []);
      user = await getCachedUserId();
      // Tried again from where it was entered, their own is the same one, unless somebody else has entered it too.
      return earlier.isAnew || made.some(isOfOthers) ? made : [];
    },
    mark: () => ({ ...lastKnownSale }),
    alike: (latest) =>
      latest
        .filter((made) => isLike(made, sold))
        .sort((one, other) => distance(one) - distance(other))
        .map((made) => ({
          id: String(made.id),
          isPart: isPart(made, sold),
          words: () => {
            markRead(made.sale_ref);
            return wordsOf(made);
          },
        })),
    changeOf: (latest, shown = []) => {
      const others = latest.filter((made) => isOfOthers(made) && !shown.some(({ id }) => id === String(made.id)));
      if (others.some((made) => !isPart(made, sold))) return SOLD_MEANWHILE;
      const parts = others.filter(({ sale_ref }) => !isRead(sale_ref));
      for (const { sale_ref } of parts) markRead(sale_ref);
      return (
        parts.length > 0 &&
        `Sold to them meanwhile: ${parts.map((made) => inWords(wordsOf(made))).join('; ')}. Take that out of yours, or send it again if it comes on top.`
      );
    },
  };
}

/** What leaves the shelf by a sale: what is only kept stays there. */
const takenIn = ({ store, items }: SalePayload, begunAt: number) => ({
  storeId: store,
  goods: items
    .filter(({ delivered_qty }) => delivered_qty > 0)
    .map(({ variant_id, title }) => ({ variant: variant_id, name: title })),
  begunAt,
});

const startedAt = Date.now();

/** Two people may have served the same customer, and each have entered the sale. */
async function tellTwin(made: Sale, sold: SalePayload, isAfterLost: boolean, formatAmount: (amount: number) => string) {
  const at = Date.parse(made.sold_at);
  // Clocks differ: only the time that has passed is the phone's.
  const running = Date.now() - startedAt;
  /**
   * Colleagues may share a login: what was sold by it since this app has started, and not here, is one of theirs. After a
   * lost answer nobody can tell.
   */
  const isOwn = ({ sale_ref, sold_at, sold_by }: Sale) =>
    isRead(sale_ref) || (sold_by?.id === made.sold_by?.id && (isAfterLost || at - Date.parse(sold_at) > running));
  const latest = await readAfterwards(() => salesApi.since(sold.store, at - SAME_VISIT_MS, LATEST)).catch(() => []);
  const others = latest.filter((other) => isSameBuyer(other, made) && !isOwn(other));
  const alike = salesLike(sold, formatAmount).alike([
    made,
    // Relatives may share a number: each is named as they are.
    ...others.map((one) => ({ ...one, customer: one.customer && { ...one.customer, id: sold.customer ?? 0 } })),
  ]);
  const words = await Promise.all(alike.map((one) => one.words()));
  await tellMeanwhile(undefined, words, 'have one of them taken back');
}

/** What is sold goes along with its sale: by the time that is sent, the seller may have turned to the next cart. */
type Sold = SaleInHand & {
  sale: SalePayload;
  /** When the first of its goods may have left the shelf. */
  begunAt: number;
  /** Removes what was sold from where it lay. It must not fail. */
  clearAway?: () => Promise<void>;
};

/** A sale is never kept for later: without a connection it fails before anything is sent. */
export function useSaleSave(storeId: number) {
  const { isOnline } = useConnection();
  const { formatAmount } = useAppSettings();
  const placeOf = usePlace();

  return useWrite({
    send: async ({ sale, clearAway, begunAt, ...inHand }: Sold, ask) => {
      const tried = triedSale(sale.store, sale, inHand);
      const goods = sale.items.map((item) => `${item.quantity} ${item.title}`).join(', ');
      const booking = {
        ...tried,
        about: inWords([`Sale of ${goods}`, formatAmount(sale.total_price), placeOf(sale.store)]),
        ask,
        newKey: createSaleIdempotencyKey,
        // Which sale failed has to be clear by then: one like it may have been made before.
        send: async (key: string, _: undefined, isRepeat: boolean) => {
          if (!isOnline) throw new UnsentError(undefined, SALE_ONLINE_ONLY_MESSAGE);
          const made = await untilAnswered(() => salesApi.create(sale.store, sale, key));
          return isRepeat ? readAnew(made, sale.store) : made;
        },
        onDone: clearAway,
      };
      const sight = salesLike(sale, formatAmount);
      const taken = { ...takenIn(sale, begunAt), isRepeat: false };
      let isAfterLost = false;
      const made = await bookOnce(booking, {
        ...sight,
        read: (earlier) => {
          taken.begunAt = Math.min(begunAt, ...(earlier?.moments ?? []));
          taken.isRepeat = Boolean(earlier);
          isAfterLost = isAfterLost || taken.isRepeat;
          return sight.read(earlier);
        },
      }).catch((error) => {
        if (isRefusal(error)) tellAfterwards(tellCounted(taken, COUNT_IN));
        throw error;
      });
      if (made) markRead(made.sale_ref);
      if (made && sale.customer) tellAfterwards(tellTwin(made, sale, isAfterLost, formatAmount));
      if (made) tellAfterwards(tellCounted({ ...taken, about: made.sale_ref, bookedAt: Date.parse(made.sold_at) }));
      return made;
    },
    patch: (cache, made, { sale: { customer, store } }) =>
      made && customer && void renewCustomer(cache, store, customer),
    stale: ({ sale }, made) => [...staleAfterSale(sale.store), ...(made ? [] : [customerKeys.list(sale.store)])],
    // The store's rules come with the user.
    doubtful: [...stockKeys(storeId), queryKeys.auth.index],
  });
}
