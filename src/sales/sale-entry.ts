import type { Sale, SaleRecord } from '@/records/sale';

/** What is still to pay, as the sale's page has it. */
export const dueOf = ({ payment_status, amount_due }: Sale) =>
  payment_status === 'paid' || payment_status === 'free' ? 0 : amount_due;

/** Of a return that no manager has allowed, or not yet: no goods have come back for it, and nobody was paid. */
export const heldBack = (record: SaleRecord) =>
  record.record_type === 'return' && ['pending', 'rejected'].includes(record.status) ? record.status : undefined;
