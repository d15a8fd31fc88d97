import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { emitManagedAlert } from '@/core/alerts/alert-bridge';
import type { AlertInput } from '@/core/alerts/alert-context';
import { isRead, markRead } from '@/core/alerts/read-marks';
import { declined } from '@/core/alerts/report-failure';
import { tellMeanwhile } from '@/core/alerts/tell-meanwhile';
import { tellUntilRead } from '@/core/alerts/tell-until-read';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { readAnew } from '@/core/cache/read-anew';
import { staleAfterSale, stockKeys } from '@/core/cache/stale-keys';
import { useAppSettings } from '@/core/display-settings';
import { inWords } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useWrite } from '@/core/query-hooks';
import { ApiError, isNoReply, isRefusal, readToSend, UnsentError } from '@/core/requests/api-error';
import { tellAfterwards } from '@/core/requests/caller';
import { bookOnce, type Sight } from '@/core/requests/once/book-once';
import { createOnce } from '@/core/requests/once/create-once';
import { decideAsSeen } from '@/core/requests/once/decide-as-seen';
import { withTimeLimit } from '@/core/with-time-limit';
import type { Sale } from '@/records/sale';
import type { SaleDocument } from '@/records/sale-document';
import type {
  ReturnedLine,
  SaleDocumentRequest,
  SaleExchangeRequest,
  SaleReturnRequest,
} from '@/records/sale-requests';
import { salesApi } from './api';
import { COUNT_IN, countedSinceReturn, goodsOf, PATIENCE_MS, tellCounted, tellCountedIn } from './counted-meanwhile';
import { renewCustomer } from './customers/queries';
import { TYPE_LABEL } from './documents/document-types';
import { formatIssueDate } from './documents/figures';
import { itemName } from './item-name';
import { returnedElsewhere, SAME_MOMENT_MS, tellOnOtherSales } from './other-sales';
import { saleIn } from './read-sale';
import { type RecordEntry, toRecordRequest } from './recording/record-rules';
import {
  beforeApproval,
  changeUnder,
  dueOf,
  entryInWords,
  handedOverSince,
  heldBack,
  idOf,
  isAskedSince,
  recordsLike,
  type SaleEntry,
} from './sale-entry';
import { createSaleIdempotencyKey } from './sale-keys';
import type { SaleWindow } from './sale-window';

/** The customers are a long list, of which a sale that has changed concerns one. */
function renewBuyer(cache: QueryClient, saleId: number, storeId: number) {
  const customer = cache.getQueryData<Sale>(queryKeys.sales.detail(saleId, storeId))?.customer;
  if (customer) void renewCustomer(cache, storeId, customer.id);
}

/** The sale as it is now, which its page then shows. Whoever is about to send something tells how that failed. */
const readSaleAnew = (cache: QueryClient, saleId: number, storeId: number) =>
  readAnew(cache, queryKeys.sales.detail(saleId, storeId), () => salesApi.detail(saleId, storeId, { quiet: 'all' }));

/**
 * Shows the sale with what the user has just recorded, before they go on: whatever differs from that, others have changed.
 * Not every reply tells it, and nobody waits long.
 */
const showRecorded = (cache: QueryClient, saleId: number, storeId: number, reply: unknown) =>
  readAnew(
    cache,
    queryKeys.sales.detail(saleId, storeId),
    async () => saleIn(reply) ?? salesApi.detail(saleId, storeId, { quiet: 'all', limitMs: 3000 }),
  ).catch(() => undefined);

/** What went out for a return: the backend has sold it in the same moment. */
async function soldFor({ id, customer }: Sale, storeId: number, at: number) {
  const latest = await salesApi.since(storeId, at - SAME_MOMENT_MS).catch(() => []);
  const sold = latest.filter(
    (sale) => sale.id !== id && Date.parse(sale.sold_at) < at + SAME_MOMENT_MS && sale.customer?.id === customer?.id,
  );
  // Several tills may sell in one moment.
  return sold.length === 1 ? sold[0] : undefined;
}

/** What the customer owes for goods that they have got in exchange since: it was owed on this sale before. */
async function owedElsewhere(seen: Sale, now: Sale, storeId: number, formatAmount: (amount: number) => string) {
  const known = seen.records.map(idOf);
  const back = now.records.filter((record) => record.record_type === 'return' && !known.includes(idOf(record)));
  const sold = await Promise.all(back.map(({ created_at }) => soldFor(now, storeId, Date.parse(created_at))));
  return sold.flatMap((sale) =>
    sale && dueOf(sale) > 0
      ? `${formatAmount(dueOf(sale))} is left to pay on ${sale.sale_ref}, for what went out in exchange.`
      : [],
  );
}

type Recording<Input, Result> = {
  /** The same for those of which one may be tried in place of the other, when that got no answer. */
  name: string;
  /** `now` is the sale as it was read for this. */
  send: (storeId: number, saleId: number, input: Input, key: string, now: Sale) => Promise<Result>;
  entryOf: (input: Input) => SaleEntry;
  /** What goes out for goods that come back. */
  replacementsIn?: (input: Input) => SaleExchangeRequest['replacements'];
};

/** Somebody may have rejected it or paid it back since. */
const doneBefore = ({ sale_ref }: Sale): AlertInput => ({
  message: `An earlier try had recorded this, and nothing was added now. See how ${sale_ref} stands.`,
  variant: 'info',
});

/**
 * Books what was entered of a sale once, and only while the sale is as its window shows it. Gives nothing where an earlier
 * try had done it, as the user says: by then they have read how that stands.
 */
function useSaleRecord<Input, Result>(
  saleId: number,
  storeId: number,
  { seen, entered, look, lose, follow, checkBusiness, value: isOpen, onFalse: close, sale }: SaleWindow,
  { name, send, entryOf, replacementsIn }: Recording<Input, Result>,
) {
  const cache = useQueryClient();
  const { formatAmount } = useAppSettings();
  return useWrite({
    about: isOpen ? sale.sale_ref : '',
    send: async (input: Input, ask) => {
      checkBusiness();
      const entry = entryOf(input);
      let before = seen;
      let begunAt = entered.at;
      /** What the sale recorded before an earlier try of the same. */
      let atFirst: unknown[] | undefined;
      const booking = {
        what: [name, saleId, input],
        form: ['', JSON.stringify(entry)].map((mark) => `${name} ${mark} of sale ${saleId}`),
        entered,
        about: entryInWords(sale, entry, formatAmount),
        ask,
        newKey: createSaleIdempotencyKey,
        send: async (key: string, _: undefined, isRepeat: boolean) => ({
          reply: await send(storeId, saleId, input, key, before),
          before,
          isRepeat,
        }),
      };
      const sight: Sight<Sale> = {
        isUnsureOfKey: true,
        read: async (earlier) => {
          atFirst = earlier && [earlier.before].flat();
          begunAt = Math.min(entered.at, ...(earlier?.moments ?? []));
          before = await readSaleAnew(cache, saleId, storeId);
          return before;
        },
        mark: () => before.records.map(idOf),
        alike: (now) =>
          recordsLike(now, entry, formatAmount).map(({ words, at, ...one }) => ({
            ...one,
            words: async () => {
              markRead(one.id);
              const sold = entry.isExchange && (await soldFor(now, storeId, at));
              return [...words, sold && `for ${sold.items.map((item) => itemName(item)).join(', ')}`];
            },
          })),
        changeOf: async (now, _shown, _mark, isAgain) => {
          const figures = changeUnder(entry, seen, now, formatAmount);
          look(now, !figures);
          const owed = figures && !entry.isReturn ? await owedElsewhere(seen, now, storeId, formatAmount) : [];
          const change = figures && [figures, ...owed].join(' ');
          if (!isAgain || !atFirst) return change;
          const parts = recordsLike(now, entry, formatAmount).filter(
            ({ id, isPart }) => isPart && !atFirst?.includes(id) && !isRead(id),
          );
          if (!parts.length) return change;
          // Entered anew after that, it is what was missing.
          for (const { id } of parts) markRead(id);
          // Sent again as it stands there, it would also book what a colleague has entered of it.
          close();
          const came = parts.map(({ words }) => inWords(words)).join('; ');
          return `Recorded since your last try: ${came}. Enter only what is still missing of yours.`;
        },
      };
      const out = (replacementsIn?.(input) ?? []).map(({ variant_id, title = '' }) => ({
        variant: variant_id,
        name: title,
      }));
      const done = await bookOnce(booking, sight).catch((error) => {
        if (!isNoReply(error)) follow();
        else if (!(error instanceof UnsentError)) lose();
        if (isRefusal(error)) tellAfterwards(tellCounted({ storeId, goods: out, begunAt }, COUNT_IN));
        throw error;
      });
      /** What waits for a manager has moved nothing yet. */
      const tellShelf = (isHeld?: boolean, bookedAt?: number) => {
        const booked = { about: sale.sale_ref, storeId, begunAt, bookedAt, isRepeat: !done || done.isRepeat };
        tellAfterwards(
          tellCounted({ ...booked, goods: goodsOf(sale, isHeld ? {} : entry.goods), isReturn: entry.isReturn }),
        );
        tellAfterwards(tellCounted({ ...booked, goods: out }));
      };
      if (!done) {
        const came = before.records.filter((record) => !atFirst?.includes(idOf(record)));
        const there = recordsLike({ ...before, records: came }, entry, formatAmount);
        tellAfterwards(tellOnOtherSales(before, entry, there, formatAmount, begunAt));
        return void tellShelf(came.some(heldBack), there[0]?.at);
      }
      const now = await showRecorded(cache, saleId, storeId, done.reply);
      const known = recordsLike(done.before, entry, formatAmount).map(({ id }) => id);
      const came = now ? recordsLike(now, entry, formatAmount).filter(({ id }) => !known.includes(id)) : [];
      // Goods that were only kept are released without a record.
      const leavesRecord = entry.amount || Object.keys(entry.goods).length > 0;
      const isSame = now && !came.length && (leavesRecord || now.status === done.before.status);
      if (done.isRepeat && isSame) {
        // The answer is that of the first try: others may have changed the sale since.
        cache.setQueryData(queryKeys.sales.detail(saleId, storeId), done.before);
        return void emitManagedAlert(doneBefore(sale));
      }
      const fetched = now && entry.isReturn && entry.amount ? handedOverSince(done.before, now, formatAmount) : [];
      void tellMeanwhile(sale.sale_ref, [...came.map(({ words }) => words), ...fetched]);
      tellShelf(now && isAskedSince(done.before, now), came.at(-1)?.at);
      tellAfterwards(tellOnOtherSales(now ?? done.before, entry, came, formatAmount, begunAt));
      return { ...done, now };
    },
    patch: () => renewBuyer(cache, saleId, storeId),
    stale: staleAfterSale(storeId, saleId),
    doubtful: [queryKeys.sales.detail(saleId), queryKeys.sales.detail(saleId, storeId), ...stockKeys(storeId)],
  });
}

const unitsBack = (lines: ReturnedLine[]) => Object.fromEntries(lines.map(({ id, qty }) => [id, qty]));

/** A payment, a delivery, or both. */
export const useProcessSaleRecord = (saleId: number, storeId: number, dialog: SaleWindow) =>
  useSaleRecord(saleId, storeId, dialog, {
    name: 'record',
    send: (store, sale, entry, key, now) => salesApi.processRecord(store, sale, toRecordRequest(entry, now), key),
    entryOf: ({ qtyByItemId, amount }: RecordEntry) => ({ isReturn: false, goods: qtyByItemId, amount }),
  });

export const useProcessSaleReverse = (saleId: number, storeId: number, dialog: SaleWindow) =>
  useSaleRecord(saleId, storeId, dialog, {
    name: 'return',
    send: salesApi.processReverse,
    entryOf: ({ items, refund: { amount } }: SaleReturnRequest) => ({
      isReturn: true,
      goods: unitsBack(items),
      amount,
    }),
  });

export const useProcessSaleExchange = (saleId: number, storeId: number, dialog: SaleWindow) =>
  useSaleRecord(saleId, storeId, dialog, {
    name: 'return',
    send: async (store, sale, { returns, replacements, ...exchange }, key) => {
      const moved = {
        ...exchange,
        returns: returns.filter(({ qty }) => qty > 0),
        replacements: replacements.map(({ title, ...line }) => line),
      };
      const reply = await salesApi.processExchange(store, sale, moved, key);
      markRead(reply?.exchange?.replacement_sale_ref ?? '');
      return reply;
    },
    entryOf: ({ returns }: SaleExchangeRequest) => ({
      isReturn: true,
      isExchange: true,
      goods: unitsBack(returns),
    }),
    replacementsIn: ({ replacements }) => replacements,
  });

type ReturnOfSale = { storeId: number; saleId: number; returnId: number };
type Rejection = { returnId: number; note?: string };
type Decision = ReturnOfSale & Rejection;

const DECISIONS = {
  approved: ({ storeId, saleId, returnId }: Decision) => salesApi.approveReturn(storeId, saleId, returnId),
  rejected: ({ storeId, saleId, returnId, note }: Decision) =>
    salesApi.rejectReturn(storeId, saleId, { returnId, note }),
};

const APPROVAL = { title: 'Approve this return?', confirmLabel: 'Approve all the same', isFirst: true };

const ONCE = 'If the customer has bought it only once,';

/** Some may decide on returns and not see sales. */
function orUnseen(error: unknown): undefined {
  if (getQueryErrorStatus(error) !== 403) throw error;
}

/** Decides on a return that still waits for it. It was asked for by the sale as it was then: a yes is for how it is now. */
function useReturnDecision<Input>(wanted: keyof typeof DECISIONS, decisionOf: (input: Input) => Decision) {
  const cache = useQueryClient();
  const { formatAmount } = useAppSettings();
  return useWrite({
    send: async (input: Input, ask) => {
      const decision = decisionOf(input);
      const { storeId, saleId, returnId } = decision;
      const stateIn = (now?: Sale) => {
        const status = now?.records.find(({ record_type, id }) => record_type === 'return' && id === returnId)?.status;
        if (status === undefined || status === 'pending') return 'pending';
        return status === 'rejected' ? status : 'approved';
      };
      const read = () => readSaleAnew(cache, saleId, storeId).catch(orUnseen);
      const toldOf = (now?: Sale) => wanted === 'approved' && now && beforeApproval(returnId, now, formatAmount);
      let seen: Sale | undefined;
      let counted = '';
      let twin = '';
      let looking = Promise.resolve('');
      return decideAsSeen(
        {
          read,
          changeOf: async (now) => {
            if (stateIn(now) !== 'pending') return `This return was ${stateIn(now)} already.`;
            seen = now;
            const message = toldOf(now);
            if (wanted === 'approved' && now) {
              looking = returnedElsewhere(now, returnId, formatAmount);
              const found = withTimeLimit(looking, PATIENCE_MS).catch(() => '');
              [counted, twin] = await Promise.all([countedSinceReturn(storeId, now, returnId), found]);
            }
            const words = [message, twin && `${twin} ${ONCE} reject this one.`, counted].filter(Boolean).join('\n\n');
            if (!words) return undefined;
            if (!(await ask({ ...APPROVAL, message: words }))) throw declined();
            // The question may have stood for long.
            return (
              toldOf(await readToSend(read())) !== message &&
              'This sale has changed meanwhile. Look at it again, then decide.'
            );
          },
        },
        async () => {
          const done = await DECISIONS[wanted](decision);
          if (seen && !counted) tellAfterwards(tellCountedIn(wanted === 'rejected', storeId, seen, returnId));
          const tellLate = async (found: string) => {
            if (found) await tellUntilRead('Brought back twice?', `${found} ${ONCE} enter that sale again.`);
          };
          if (!twin) tellAfterwards(looking.then(tellLate));
          return done;
        },
      );
    },
    patch: (_cache, _result, input) => {
      const { saleId, storeId } = decisionOf(input);
      renewBuyer(cache, saleId, storeId);
    },
    stale: (input) => {
      const { saleId, storeId } = decisionOf(input);
      return staleAfterSale(storeId, saleId);
    },
    // Somebody else may have decided already: the lists of what waits, and the sale wherever it is shown.
    doubtful: [queryKeys.organization.list, ['sales'], ['store']],
  });
}

export const useApproveSaleReturn = (saleId: number, storeId: number) =>
  useReturnDecision('approved', (returnId: number) => ({ saleId, storeId, returnId }));

export const useRejectSaleReturn = (saleId: number, storeId: number) =>
  useReturnDecision('rejected', (rejection: Rejection) => ({ saleId, storeId, ...rejection }));

/** For the returns of any sale, as the approvals of an organization list them. */
export const useApproveSaleReturnAction = () => useReturnDecision('approved', (decision: ReturnOfSale) => decision);

export const useRejectSaleReturnAction = () =>
  useReturnDecision('rejected', (decision: ReturnOfSale & Rejection) => decision);

const NO_DOCUMENTS = 'You do not have permission to issue receipts and slips.';

/** Issues a document of a sale or of one of its records. */
export function useCreateSaleDocument({ id: saleId, sale_ref, store }: Sale) {
  const { can } = usePermissions();
  /** The backend says only that something is not allowed. */
  const nameRight = (error: unknown): never => {
    const isMissing = getQueryErrorStatus(error) === 403 && !can('generate_sale_documents', store.id);
    throw isMissing ? new ApiError(NO_DOCUMENTS, { status: 403, cause: error }) : error;
  };
  return useWrite({
    send: (document: SaleDocumentRequest, ask) => {
      const { document_type, record_id, record_type } = document;
      const isSame = (issued: SaleDocument) =>
        issued.document_type === document_type &&
        (!record_type || issued[`${record_type}_ids`].includes(record_id ?? 0));
      return createOnce<SaleDocumentRequest, SaleDocument>(
        {
          form: `${document_type} of ${record_type ?? 'sale'} ${record_id ?? saleId}`,
          values: document,
          create: () => salesApi.createDocument(saleId, document).catch(nameRight),
          look: {
            all: () => salesApi.documents(saleId),
            toValues: (issued) => (isSame(issued) ? document : {}),
            by: ['document_type'],
            say: ({ generated_at }) => [sale_ref, TYPE_LABEL[document_type], formatIssueDate(generated_at)],
            isOnly: true,
          },
        },
        ask,
      );
    },
    stale: [queryKeys.sales.detail(saleId)],
  });
}
