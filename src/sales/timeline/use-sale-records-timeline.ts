import type { Sale, SaleDelivery, SaleDeliveryMethod, SalePayment, SaleRecord, SaleReturn } from '@/records/sale';
import { REFUND_ALONE } from '../returns/return-words';
import { backorderedUnits } from '../sale-facts';

interface SaleEvent {
  title: string;
  subtitle: string;
  qty?: number;
  amount?: number;
  tone: 'default' | 'success' | 'error' | 'warning';
}

export interface SaleTimelineEntry extends SaleEvent {
  key: string;
  /** The id of the record. The first and last entries have none. */
  id?: number;
  type?: SaleRecord['record_type'];
  date: string;
}

const DELIVERY_METHODS: Record<SaleDeliveryMethod, string> = {
  pickup: 'Customer pick up',
  shipping: 'Shipping (Courier/Post)',
  home: 'Home delivery',
};

const lines = (...texts: string[]) => texts.filter(Boolean).join('\n');

function describePayment({ type, method, amount, note }: SalePayment): SaleEvent {
  const event = (title: string, subtitle: string, tone: SaleEvent['tone']) => ({
    title,
    subtitle: note || subtitle,
    amount,
    tone,
  });
  if (type === 'sale') return event(`Payment received via ${method || 'unknown'}`, 'Customer payment', 'success');
  const back = `Payment refunded via ${method || 'cash'}`;
  if (type === 'sale_refund') return event(back, 'Refund payment', 'error');
  if (type === 'purchase') {
    return event(`Payment paid via ${method || 'cash'} for item purchased`, 'Purchase payment', 'default');
  }
  return event(`${back} for item purchased refund`, 'Purchase refund payment', 'warning');
}

function describeDelivery({ status, quantity, delivery_method, payment }: SaleDelivery): SaleEvent {
  const isPartial = status === 'partial_delivery' || status === 'partial_delivered';
  const what = isPartial ? 'Items delivered' : 'All Items delivered';
  return {
    title: payment ? `${what} & payment received` : what,
    subtitle: lines(
      `${what} via ${DELIVERY_METHODS[delivery_method] ?? 'unknown'}`,
      payment ? `Payment received via ${payment.method || 'unknown'}` : '',
    ),
    qty: quantity,
    amount: payment?.amount,
    tone: 'success',
  };
}

function describeReturn(record: SaleReturn): SaleEvent {
  const { status, quantity: qty, note, payment } = record;
  if (status === 'pending') {
    const subtitle = lines(`${qty ? `${qty} item(s)` : REFUND_ALONE} awaiting manager approval.`, note);
    return { title: 'Return pending approval', subtitle, qty, tone: 'warning' };
  }
  if (status === 'rejected') {
    return {
      title: 'Return rejected',
      subtitle: note || 'Manager rejected this return request.',
      qty,
      tone: 'error',
    };
  }
  const isFull = [record.fulfillment_status, status].includes('returned') || status === 'completed';
  const conditions = record.return_conditions.join(', ') || 'new';
  const what = isFull ? 'All delivered items returned' : 'Items returned';
  return {
    title: payment ? `${what} & refund issued` : what,
    subtitle: lines(
      `${isFull ? `All ${qty} delivered` : 'Delivered'} items returned (${conditions}).`,
      payment ? `Refund issued via ${payment.method || 'unknown'}` : note && `Return note: ${note}`,
    ),
    qty,
    amount: payment?.amount,
    tone: 'warning',
  };
}

function describeRecord(record: SaleRecord): SaleEvent {
  if (record.record_type === 'payment') return describePayment(record);
  return record.record_type === 'delivery' ? describeDelivery(record) : describeReturn(record);
}

function describeEnd(sale: Sale): (SaleEvent & { key: string })[] {
  const { status, payment_status, fulfillment_status, receipt, store, amount_paid: amountPaid } = sale;
  if (status === 'completed') {
    const subtitle = store.receipt_capture && receipt ? 'Receipt captured' : 'Marked complete';
    return [{ key: 'completed', title: 'Sale completed', subtitle, tone: 'success' }];
  }
  // The goods went back on sale, and what was paid is due back: not "fully paid".
  if (fulfillment_status === 'released') return [];
  if (payment_status !== 'paid' && payment_status !== 'free') return [];
  const title = 'Full payment received';
  return [{ key: 'full-paid', title, subtitle: 'Sale fully paid', amount: amountPaid, tone: 'success' }];
}

/** The creation of a sale, its records, and its completion. */
export function useSaleRecordsTimeline(sale: Sale): SaleTimelineEntry[] {
  const { sold_at: date, quantity, total_price } = sale;
  const missing = backorderedUnits(sale);
  const parts = [
    quantity > missing && `${quantity - missing} items reserved`,
    missing > 0 && `${missing} items backordered`,
  ];
  const subtitle = parts.filter(Boolean).join(', ');
  return [
    { key: 'created', title: 'Sale created', subtitle, qty: quantity, amount: total_price, date, tone: 'default' },
    ...sale.records.map((record, index) => ({
      key: `${record.record_type}-${record.id || index}`,
      id: record.id || undefined,
      type: record.record_type,
      date: record.created_at,
      ...describeRecord(record),
    })),
    ...describeEnd(sale).map((end) => ({ ...end, date })),
  ];
}
