import { appendToFormData } from '@/core/formats/form-data';
import { api, type FetchInit, fetchApi, resolveAuthToken } from '@/core/requests/api';
import { ApiError, holding, noReplyError, readApiError } from '@/core/requests/api-error';
import { fillGaps } from '@/core/requests/fill-gaps';
import { keyed } from '@/core/requests/once/idempotency-key';
import { readAllPages, readList, toPage } from '@/core/requests/paging';
import { toPath } from '@/core/requests/path-segment';
import { deleteTemporary } from '@/device/temporary-files';
import type { Sale, SalePayment } from '@/records/sale';
import type { SaleDocument } from '@/records/sale-document';
import type {
  SaleDocumentRequest,
  SaleExchangeReply,
  SaleExchangeRequest,
  SalePayload,
  SaleQrLookupResult,
  SaleRecordRequest,
  SaleReturnRequest,
} from '@/records/sale-requests';
import { readSale } from './read-sale';
import { normalizeReceiptLookupValue } from './receipt-lookup';
import { InternalContractError, isRecordContractFailure } from './record-contract';
import { createSaleIdempotencyKey } from './sale-keys';

const saleOf = (storeId: number, saleId: number, ...rest: (string | number)[]) => [
  'stores',
  storeId,
  'sales',
  saleId,
  ...rest,
];

async function processRecord(storeId: number, saleId: number, record: SaleRecordRequest, key: string) {
  const path = toPath(saleOf(storeId, saleId, 'record'));
  const init = { method: 'POST', body: appendToFormData(record), ...keyed(key) };
  const reply = await fetchApi(path, await resolveAuthToken(), init);
  if (isRecordContractFailure(reply.status)) {
    console.error('Sale record contract failure', { status: reply.status, path, storeId, saleId });
    throw new InternalContractError(reply.status, path);
  }
  if (!reply.ok) await readApiError(reply, 'Failed to process sale record');
  // Something on the way may say yes to what never arrived.
  if (!reply.isJson) throw noReplyError(new Error('The reply is empty.'), false);
  if (record.receipt) deleteTemporary(record.receipt.uri);
  return reply.data;
}

async function create(storeId: number, sale: SalePayload, key = createSaleIdempotencyKey()) {
  const made = await holding('id', api.post<Sale>(['stores', storeId, 'sales'], appendToFormData(sale), keyed(key)));
  if (sale.receipt) deleteTemporary(sale.receipt.uri);
  return readSale(made);
}

async function detail(saleId: number, storeId = 0, options: Pick<FetchInit, 'quiet' | 'limitMs'> = {}) {
  const path = storeId ? saleOf(storeId, saleId) : ['sales', saleId];
  const sale = await api.get<Sale | null>(path, { quiet: [404], ...options });
  if (!sale?.id) throw new ApiError('No sale found.', { status: 404 });
  return readSale(sale);
}

/** A document need not name the kinds of record that it does not cover. */
const coversNothing: Pick<SaleDocument, 'payment_ids' | 'delivery_ids' | 'return_ids'> = {
  payment_ids: [],
  delivery_ids: [],
  return_ids: [],
};

async function documents(saleId: number): Promise<SaleDocument[]> {
  const issued = await readList<SaleDocument>(['sales', saleId, 'documents']);
  return issued.map((document) => ({ ...document, ...fillGaps(coversNothing, document) }));
}

/** As in the sales history: where that comes through, this does too. */
const PAGE_SIZE = 20;
/** A shop sells no more in the hours for which this matters. */
const MOST_PAGES = 20;

/** All sales since then; none where there are too many. */
async function since(storeId: number, time: number, pageSize = PAGE_SIZE): Promise<Sale[]> {
  const found = await readAllPages(async (page) => {
    const options = { params: { page, limit: pageSize }, quiet: 'all' } as const;
    const read = toPage<Sale>(await api.get(['stores', storeId, 'sales-list'], options));
    const results = read.results.map(readSale).filter(({ sold_at }) => Date.parse(sold_at) > time);
    return { ...read, results, next: results.length < read.results.length ? null : read.next };
  }, MOST_PAGES);
  // What is sold meanwhile moves others to the next page.
  return found.length < MOST_PAGES * pageSize ? [...new Map(found.map((sale) => [sale.id, sale])).values()] : [];
}

export const salesApi = {
  create,
  detail,
  since,

  processRecord,
  processReverse: (storeId: number, saleId: number, returns: SaleReturnRequest, key: string) =>
    api.patch(saleOf(storeId, saleId, 'reverse'), appendToFormData(returns), keyed(key)),
  processExchange: (storeId: number, saleId: number, exchange: SaleExchangeRequest, key: string) =>
    api.post<SaleExchangeReply | null>(saleOf(storeId, saleId, 'exchange'), appendToFormData(exchange), keyed(key)),
  approveReturn: (storeId: number, saleId: number, returnId: number) =>
    api.post(saleOf(storeId, saleId, 'returns', returnId, 'approve')),
  rejectReturn: (storeId: number, saleId: number, { returnId, note }: { returnId: number; note?: string }) =>
    api.post(saleOf(storeId, saleId, 'returns', returnId, 'reject'), { note }),

  bulkPayment: (saleId: number, paymentIds: number[]) =>
    readList<SalePayment>(['sales', saleId, 'payments', 'bulk'], { ids: paymentIds.join() }),
  documents,
  createDocument: (saleId: number, document: SaleDocumentRequest) =>
    api.post<SaleDocument>(['sales', saleId, 'documents'], document),
  /** Anybody may ask, signed in or not. */
  lookupByQr: (scanned: string) => {
    const { key, value } = normalizeReceiptLookupValue(scanned);
    return api.get<SaleQrLookupResult>('/sales/qr-lookup', { params: { [key]: value }, quiet: [404] });
  },
};
