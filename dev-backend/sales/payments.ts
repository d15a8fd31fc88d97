import type { MemberCall } from '../core/route';
import type { PaymentRow, SaleRow } from './rows';

type Payer = Pick<MemberCall, 'data' | 'now' | 'user'> & { headers: Headers };
type Payment = Pick<PaymentRow, 'type' | 'method' | 'amount'> & Partial<Pick<PaymentRow, 'record' | 'note'>>;

/** Books a payment or a refund. Nothing else changes the paid amount of a sale. */
export function addPayment({ data, now, user, headers }: Payer, { id, store }: SaleRow, payment: Payment): void {
  if (payment.amount === 0) return;
  data.payments.insert({
    store,
    sale: id,
    user: user.id,
    record: null,
    note: '',
    proof: null,
    created_at: now,
    key: headers.get('idempotency-key'),
    ...payment,
  });
}
