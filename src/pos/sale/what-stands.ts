import type { Sale, SaleDelivery, SalePayment } from '@/records/sale';
import type { SalePayload } from '@/records/sale-requests';
import { getSaleItemVariantId, isTakenBack } from '@/sales/returns/return-rules';

const paymentOf = ({ records }: Sale) =>
  records.find((record): record is SalePayment => record.record_type === 'payment');

const deliveryOf = ({ records }: Sale) =>
  records.find((record): record is SaleDelivery => record.record_type === 'delivery');

function deliveredUnits({ items, quantity, delivered_qty }: Sale): string {
  if (delivered_qty === quantity) return 'all delivered';
  const handedOver = items.filter((item) => item.delivered_qty > 0);
  return `${handedOver.map((item) => `${item.delivered_qty} × ${item.title}`).join(' and ') || 'nothing'} delivered`;
}

const WAYS = { pickup: 'picked up', home: 'for home delivery', shipping: 'shipped' };

/**
 * What of a sale is not as it was sent: an earlier try had made it, and how it is paid and handed over was corrected
 * since.
 */
export function standsOtherwise(sale: Sale, sent: SalePayload): string[] {
  if (isTakenBack(sale)) return ['reversed since'];
  const payment = paymentOf(sale);
  const deliveredOf = (variant: number) => sent.items.find(({ variant_id }) => variant_id === variant)?.delivered_qty;
  const isElsewhere = sale.items.some((item) => item.delivered_qty !== deliveredOf(getSaleItemVariantId(item)));
  const way = deliveryOf(sale)?.delivery_method;
  return [
    sale.status === 'partial_reversed' ? 'some of it has come back' : '',
    isElsewhere ? deliveredUnits(sale) : '',
    way && sent.fulfillment_status !== 'reserved' && way !== sent.delivery_method ? WAYS[way] : '',
    sent.amount_paid > 0 && payment?.method !== sent.payment_method
      ? `paid ${payment ? `by ${payment.method}` : 'as its page says'}`
      : '',
    sent.receipt && !sale.receipt ? 'without the photo of its receipt' : '',
  ].filter(Boolean);
}
