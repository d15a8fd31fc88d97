import type { Ask } from '@/core/alerts/ask-here';
import { declined, isDeclined } from '@/core/alerts/report-failure';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { isSinceYesterday, startOfYesterday } from '@/core/formats/dates';
import { appendToFormData } from '@/core/formats/form-data';
import { counted, inWords } from '@/core/formats/text';
import { lookAgain } from '@/core/look-again';
import { api, fetchApi, resolveAuthToken } from '@/core/requests/api';
import { holding, isNoReply, readToSend } from '@/core/requests/api-error';
import { holdUser } from '@/core/requests/caller';
import { bookOnce } from '@/core/requests/once/book-once';
import { keyed } from '@/core/requests/once/idempotency-key';
import { readList, readPage, toPage } from '@/core/requests/paging';
import { type Path, pathSegment } from '@/core/requests/path-segment';
import { runInTurn } from '@/core/requests/single-flight';
import type { PaginatedPage } from '@/records/page';
import type {
  ArchivedProduct,
  ArchivedProductDetails,
  Product,
  ProductDetails,
  ProductDraft,
  ProductImportResult,
} from '@/records/product';
import type {
  RestockRequest,
  StockAdjustRequest,
  StockRestoreRequest,
  StockTransferRequest,
} from '@/records/stock-change';
import type { UploadFile } from '@/records/upload';
import type {
  ArchivedVariant,
  ArchivedVariantDetails,
  InventoryRow,
  LowStockVariant,
  StockBatch,
  StockHistoryEvent,
  Variant,
  VariantDetails,
  VariantDraft,
  VariantPrice,
} from '@/records/variant';
import { readInventory, readProduct, readProductDetails, readVariantDetails } from './read-product';
import type { HowMoved, MovesInSight } from './stock/others-moves';
import { readStockBatch } from './stock/read-batch';
import type { useSeenCount } from './stock/use-seen-count';

export type ImportOptions = { duplicate_policy?: 'skip' | 'update'; dry_run?: boolean };

/** What saving a price answers; a change that waits for a manager's approval says so. */
export type PriceReply = Partial<Variant> & { price_update_status?: string; message?: string };

/** What is gone is missed by its page, which says so itself. */
const gone = { quiet: [404] };

/** Fails where the user works in another store by now: calls that name no store would end there. */
type Check = () => Promise<void>;
type Workplace = { storeId: number; check: Check };

const inStore = (storeId: number, ...rest: (string | number)[]) => ['stores', storeId, ...rest];
const variantsOf = (productId: number, ...rest: (string | number)[]) => ['products', productId, 'variants', ...rest];
const stockOf = (storeId: number, variantId: number, ...rest: string[]) =>
  inStore(storeId, 'inventory', 'variants', variantId, ...rest);

/** Where a change of stock was entered. */
export type StockEntry = {
  entered: object;
  /** The name of the goods. */
  about?: string;
  /** It may wait behind the same one, whose window was closed too early to read what came of it. */
  pressedAt: number;
  /** What counts of it, where not all of it does: the rest goes out as it did first. */
  what?: object;
  /** What has been moved by now, for so many units. */
  inSight?: (units: number, ask: Ask, how?: HowMoved) => MovesInSight;
  ask: Ask;
  /** What others have moved meanwhile: it is told before the success, once the pages show what was booked. */
  telling?: (Promise<void> | undefined)[];
  /** What a count rests on. */
  seen?: ReturnType<typeof useSeenCount>;
};

const LATEST = 100;
/** Should a backend never end. */
const MOST_PAGES = 10;

type StockMove = {
  kind: 'restock' | 'adjustment' | 'restore' | 'transfer';
  storeId: number;
  variantId: number;
  path: Path;
  data: object;
  /** That come to the store, or go from it, below zero. */
  units: number;
  check?: Check;
} & Pick<HowMoved, 'isDifference'>;

/** Counts and moves of the same goods go out one after the other: each finds what the last one has left. */
const inTurn = <Result>(variantId: number, change: () => Promise<Result>): Promise<Result> =>
  runInTurn(`stock of variant ${variantId}`, change);

/** By how many units the page has yet to change: what was tried before may show there already. */
export type Moved = { units: number };

/**
 * The backend knows its key, and refuses what there isn't. Only what has been entered like it is asked about. Gives false
 * where it was there already, which the user has read.
 */
function moveStock(
  { entered, about, pressedAt, what, inSight, telling, ask }: StockEntry,
  move: StockMove,
): Promise<Moved | false> {
  const { kind, storeId, variantId, path, data, units, isDifference, check } = move;
  let isRepeat = false;
  const form = `${kind} of variant ${variantId} in store ${storeId}`;
  const booking = {
    what: [form, what ?? data],
    form: [form, `${units} in ${form}`],
    entered,
    about: about && inWords([about, `${kind} of ${counted(Math.abs(units), 'unit')}`]),
    pressedAt,
    ask,
    body: what && data,
    send: async (key: string, first: object | undefined, isAgain: boolean) => {
      isRepeat = isAgain;
      // Another phone may have moved the user while they were asked.
      await check?.();
      await api.post(path, first ?? data, keyed(key));
      return true;
    },
  };
  return inTurn(variantId, async () => {
    const sight = inSight?.(units, ask, { isTransfer: kind === 'transfer', isDifference });
    const isBooked = Boolean(await bookOnce(booking, sight));
    if (isBooked) telling?.push(sight?.tellOthers(isRepeat));
    return isBooked && { units: isRepeat ? 0 : units };
  });
}

type Count = Extract<StockAdjustRequest, { mode: 'set' }>;

/** Says how many there are. Once others have changed that, it is another count, also where it gives the same number. */
function countStock(
  { entered, about, pressedAt, seen, inSight, telling, ask }: StockEntry,
  storeId: number,
  variantId: number,
  data: Count,
) {
  const form = `count of variant ${variantId} in store ${storeId}`;
  const moves = inSight?.(0, ask);
  const read = () => productApi.variantInventoryRow(storeId, variantId);
  let onHand = 0;
  let mayBeCounted = true;
  let isWithReserved = false;
  const sight = {
    async read() {
      const [now, latest = []] = await Promise.all([read(), moves?.read()]);
      onHand = now.quantity;
      // Not everybody sees what has moved.
      mayBeCounted =
        !latest.length ||
        latest.some((move) => move.reason_code === data.reason_code && isSinceYesterday(move.created_at));
      return now;
    },
    mark: () => seen?.onHand,
    async changeOf(now: InventoryRow, _: unknown, mark: unknown): Promise<string | undefined> {
      const change = seen?.changeOf(now, mayBeCounted, mark as number | undefined);
      if (change || isWithReserved || !now.reserved_qty || data.set_to > now.available_qty) return change;
      isWithReserved = await ask({
        title: 'Did you count the reserved ones?',
        message: `Customers have reserved ${now.reserved_qty} of these, which often stand apart. Without them, too many would go.`,
        confirmLabel: 'Yes',
        cancelLabel: 'No',
      });
      if (!isWithReserved) throw declined();
      // The question may have stood for long.
      return this.changeOf(await readToSend(this.read()), _, mark);
    },
    alike: () => [],
  };
  let isRepeat = false;
  const send = (key: string, _: undefined, isAgain: boolean) => {
    isRepeat = isAgain;
    return api.post(stockOf(storeId, variantId, 'adjust'), data, keyed(key));
  };
  return inTurn(variantId, async () => {
    const words = about && inWords([about, `count of ${data.set_to}`]);
    const booking = { what: [form, seen?.onHand, data], form, entered, about: words, pressedAt, ask, send };
    await bookOnce(booking, sight).catch((error) => {
      if (isNoReply(error) && !isDeclined(error)) void moves?.tellReplaced(onHand, data, false);
      throw error;
    });
    telling?.push(moves?.tellReplaced(onHand, data, !isRepeat));
    // The first try may have been booked, and others have changed the stock since: a repeat leaves that as it is.
    const now = isRepeat && (await read().catch(() => undefined));
    if (!now || now.quantity === data.set_to) return { units: 0 };
    const message = `${data.set_to} were booked, but there are ${now.quantity} now. See whether what you entered still holds.`;
    throw lookAgain(message, true);
  });
}

function importBody(file: UploadFile, options: ImportOptions = {}, fields: object = {}) {
  const { duplicate_policy = 'skip', dry_run = false } = options;
  return appendToFormData({ file, ...fields, duplicate_policy, dry_run });
}

/** The text of an import template, which is no JSON. */
async function readTemplate(path: string): Promise<{ content: string }> {
  const reply = await fetchApi(`${path}?format=csv`, await resolveAuthToken());
  return { content: await reply.text() };
}

const updateVariantPrice = (productId: number, variantId: number, price: Partial<VariantPrice>) =>
  api.post<PriceReply>(variantsOf(productId, variantId, 'price'), { price });

/** Stock, batches and attributes have ways of their own, and so has the price, which follows. */
async function updateVariant(productId: number, variantId: number, variant: Partial<VariantDraft>) {
  const { id, product, quantity, low_stock_count, low_threshold, batches, price, attributes, ...rest } = variant;
  const { inventory_stock, ...fields } = rest as typeof rest & { inventory_stock?: unknown };
  const checkUser = holdUser();
  const saved = await api.patch<Variant>(variantsOf(productId, variantId), appendToFormData(fields));
  if (!price) return saved;
  checkUser();
  return updateVariantPrice(productId, variantId, price);
}

export const productApi = {
  storeProduct: (storeId: number, productId: number) =>
    api.get<Product>(inStore(storeId, 'products', productId)).then(readProduct),
  storeProductDetails: (storeId: number, productId: number) =>
    api.get<ProductDetails>(inStore(storeId, 'products', productId, 'details'), gone).then(readProductDetails),
  create: (storeId: number, product: ProductDraft) =>
    holding('id', api.post<Product>(inStore(storeId, 'products'), appendToFormData(product))).then(readProduct),
  update: (storeId: number, productId: number, product: Partial<ProductDraft>) =>
    holding('id', api.patch<Product>(inStore(storeId, 'products', productId), appendToFormData(product))).then(
      readProduct,
    ),
  /** To the archive, with its variants. */
  delete: (storeId: number, productId: number) => api.delete(inStore(storeId, 'products', productId)),
  hardDelete: (storeId: number, productId: number) => api.post(inStore(storeId, 'products', productId, 'hard-delete')),
  duplicateProduct: (storeId: number, productId: number) =>
    api.post<Product>(inStore(storeId, 'products', productId, 'duplicate')),

  archivedProducts: (storeId: number) => readList<ArchivedProduct>(inStore(storeId, 'products', 'archives')),
  archivedProduct: (storeId: number, productId: number) =>
    api.get<ArchivedProductDetails>(inStore(storeId, 'products', productId, 'archive-detail'), gone),
  restoreProduct: (storeId: number, productId: number) => api.post(inStore(storeId, 'products', productId, 'restore')),
  storeArchivedVariants: (storeId: number) => readList<ArchivedVariant>(inStore(storeId, 'variants', 'archives')),
  storeArchivedVariant: (storeId: number, variantId: number) =>
    api.get<ArchivedVariantDetails>(inStore(storeId, 'variants', variantId, 'archive-detail'), gone),
  restoreStoreVariant: (storeId: number, variantId: number) =>
    api.post(inStore(storeId, 'variants', variantId, 'restore')),

  variants: (productId: number) => api.get<Variant[] | PaginatedPage<Variant>>(variantsOf(productId)),
  variant: (productId: number, variantId: number) => api.get<VariantDraft>(variantsOf(productId, variantId)),
  storeVariantDetails: (storeId: number, variantId: number) =>
    api.get<VariantDetails>(inStore(storeId, 'variants', variantId, 'store-detail'), gone).then(readVariantDetails),
  createVariant: async (productId: number, variant: Partial<VariantDraft>, checkStore: Check) => {
    await checkStore();
    return holding('id', api.post<Variant>(variantsOf(productId), appendToFormData(variant)));
  },
  updateVariant,
  updateVariantPrice,
  deleteVariant: (productId: number, variantId: number) => api.delete(variantsOf(productId, variantId)),
  hardDeleteVariant: (productId: number, variantId: number) =>
    api.post(variantsOf(productId, variantId, 'hard-delete')),
  duplicateVariant: (productId: number, variantId: number) =>
    api.post<Variant>(variantsOf(productId, variantId, 'duplicate')),
  reorderProductVariants: (productId: number, variant_ids: number[]) =>
    api.post(variantsOf(productId, 'reorder'), { variant_ids }),

  importStoreProducts: (storeId: number, file: UploadFile, options?: ImportOptions) =>
    holding(
      'succeeded_rows',
      api.post<ProductImportResult>(
        inStore(storeId, 'products', 'import'),
        importBody(file, options, { store_id: storeId }),
      ),
    ),
  importProductVariants: (productId: number, file: UploadFile, options?: ImportOptions) =>
    holding(
      'succeeded_rows',
      api.post<ProductImportResult>(variantsOf(productId, 'import'), importBody(file, options)),
    ),
  storeProductImportTemplateCsv: async (storeId: number) =>
    readTemplate(`/stores/${pathSegment(storeId)}/products/import-template/`),
  productVariantImportTemplateCsv: async (productId: number) =>
    readTemplate(`/products/${pathSegment(productId)}/variants/import-template/`),

  addStock: (productId: number, variantId: number, data: RestockRequest, entry: StockEntry, store: Workplace) =>
    moveStock(entry, {
      ...store,
      kind: 'restock',
      variantId,
      path: variantsOf(productId, variantId, 'inventory', 'restock'),
      data,
      units: data.quantity,
    }),
  adjustVariantStock: (storeId: number, variantId: number, data: StockAdjustRequest, entry: StockEntry) =>
    data.mode === 'set'
      ? countStock(entry, storeId, variantId, data)
      : moveStock(entry, {
          kind: 'adjustment',
          storeId,
          variantId,
          path: stockOf(storeId, variantId, 'adjust'),
          data,
          units: data.direction === 'increase' ? data.quantity : -data.quantity,
          isDifference: ['lost', 'other'].includes(data.reason_code),
        }),
  restoreVariantStock: (storeId: number, variantId: number, data: StockRestoreRequest, entry: StockEntry) =>
    moveStock(entry, {
      kind: 'restore',
      storeId,
      variantId,
      path: stockOf(storeId, variantId, 'restore'),
      data,
      units: data.quantity,
    }),
  transferVariantInventory: (orgId: number, data: StockTransferRequest, entry: StockEntry) =>
    moveStock(entry, {
      kind: 'transfer',
      storeId: data.from_store_id,
      variantId: data.variant_id,
      path: ['organizations', orgId, 'inventory', 'transfers'],
      data,
      units: -data.quantity,
    }),
  updateVariantInventoryThreshold: (storeId: number, variantId: number, low_stock_threshold: number) =>
    api.patch(stockOf(storeId, variantId, 'threshold'), { low_stock_threshold }),

  variantInventoryRow: (storeId: number, variantId: number) =>
    holding('variant_id', api.get<InventoryRow>(stockOf(storeId, variantId), gone)).then(readInventory),
  lowStockVariants: (storeId: number) => readList<LowStockVariant>(inStore(storeId, 'inventory', 'low-stock')),
  variantInventoryHistory: (storeId: number, variantId: number, page = 1, limit?: number) =>
    readPage<StockHistoryEvent>(stockOf(storeId, variantId, 'history'), { page, limit }),
  /**
   * For a look before goods are moved: at least those of today, among which all sales of a busy day are. None for those who may
   * not see them, who can move goods all the same.
   */
  latestMoves: async (storeId: number, variantId: number, since = startOfYesterday(), atLeast = LATEST) => {
    const isLate = (move?: StockHistoryEvent) => move !== undefined && Date.parse(move.created_at) >= since;
    // A sale that comes in meanwhile moves the last of a page to the next one.
    const moves = new Map<number, StockHistoryEvent>();
    for (let page = 1; page <= MOST_PAGES; page += 1) {
      const options = { params: { page, limit: atLeast }, quiet: 'all' } as const;
      const reply = await api.get(stockOf(storeId, variantId, 'history'), options).catch((error) => {
        if (![403, 404].includes(getQueryErrorStatus(error) ?? 0)) throw error;
      });
      const { results, next } = toPage<StockHistoryEvent>(reply);
      for (const move of results) moves.set(move.id, move);
      if (!next || !isLate(results.at(-1))) break;
    }
    // What is older never comes in later, as if it were new.
    return [...moves.values()].filter((move, place) => place < atLeast || isLate(move));
  },
  /** Once nothing of this phone's is on its way: whatever comes after these is somebody else's. */
  movesSoFar: (storeId: number, variantId: number) =>
    inTurn(variantId, () => productApi.latestMoves(storeId, variantId)),
  stockBatches: async (productId: number, variantId: number, page = 1, limit?: number) => {
    const reply = await readPage<StockBatch>(variantsOf(productId, variantId, 'batches'), { page, limit });
    return { ...reply, results: reply.results.map(readStockBatch) };
  },
  stockBatch: (productId: number, variantId: number, batchId: number) =>
    api.get<StockBatch>(variantsOf(productId, variantId, 'batches', batchId)).then(readStockBatch),
};

export const fetchVariantInventoryRow = productApi.variantInventoryRow;
