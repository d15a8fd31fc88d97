import type { SaleQrLookupResult } from '@/records/sale-requests';
import { formatIssueDate, money } from '../documents/figures';

const words = (name?: string) => (name ?? '').replaceAll('_', ' ');

/** The public facts of a receipt: no customer, no goods, no single payments. */
export const receiptFacts = (found: Partial<SaleQrLookupResult>): [label: string, value: string][] => [
  ['Business', found.organization?.name ?? ''],
  ['Store', found.store?.name ?? ''],
  ['Sale reference', found.sale_ref ?? ''],
  ['Document', words(found.document_type)],
  ['Sale date', formatIssueDate(found.sold_at)],
  ['Issued', formatIssueDate(found.generated_at)],
  ['Sale status', words(found.status)],
  ['Payment status', words(found.payment_status)],
  ['Fulfillment', words(found.fulfillment_status)],
  ['Quantity', String(found.quantity ?? 0)],
  ['Total', money(found.total_price)],
  ['Paid', money(found.amount_paid)],
  ['Due', money(found.amount_due)],
];
