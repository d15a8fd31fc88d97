import type { SaleQrLookupResult } from '@/records/sale-requests';
import { sessionOf } from '../auth/sessions';
import { grants, isLive, standingOf } from '../core/access';
import type { Data } from '../core/data';
import { roundMoney } from '../core/money';
import { notFound } from '../core/refusal';
import { get } from '../core/route';
import type { DocumentRow, SaleRow } from './rows';
import { saleTotals } from './totals';

/** Finds a sale by its reference, only for staff who may see it: references are easy to guess. */
function saleForStaff(data: Data, ref: string, headers: Headers, now: string): SaleRow | undefined {
  if (!headers.has('x-session-token')) return undefined;
  const { user } = sessionOf(data, headers, Date.parse(now)).row;
  const standings = data.members.filter((row) => row.user === user && isLive(row)).map((row) => standingOf(data, row));
  const stores = standings.flatMap((standing) =>
    grants(standing, 'sale.view') || grants(standing, 'sale.create') ? standing.stores : [],
  );
  return data.sales.find((sale) => sale.sale_ref === ref && stores.includes(sale.store));
}

function lookupRecord(data: Data, sale: SaleRow, document: DocumentRow | undefined): SaleQrLookupResult {
  const totals = saleTotals(data, sale);
  const store = data.stores.get(sale.store);
  return {
    sale_id: sale.id,
    store_id: sale.store,
    sale_ref: sale.sale_ref,
    document_type: document?.document_type ?? 'receipt',
    sold_at: sale.sold_at,
    generated_at: document?.generated_at ?? sale.sold_at,
    status: totals.status,
    payment_status: totals.payment_status,
    fulfillment_status: totals.fulfillment_status,
    // As on the receipt: less what came back.
    quantity: totals.net_quantity,
    total_price: totals.net_price,
    amount_paid: roundMoney(totals.amount_paid - totals.amount_refunded),
    amount_due: totals.amount_due,
    organization: { name: data.organizations.get(store?.organization)?.name ?? '' },
    store: { name: store?.name ?? '' },
  };
}

export const lookupRoute = get('/sales/qr-lookup', { access: 'public' }, ({ data, url, headers, now }) => {
  const token = url.searchParams.get('token')?.toLowerCase();
  const ref = url.searchParams.get('ref');
  const verified = token ? data.documents.find((row) => row.token === token) : undefined;
  const sale = verified ? data.sales.get(verified.sale) : ref ? saleForStaff(data, ref, headers, now) : undefined;
  if (!sale) throw notFound('Receipt');
  return lookupRecord(data, sale, verified ?? data.documents.where('sale', sale.id).at(-1));
});
