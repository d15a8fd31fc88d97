import type { CheckoutValues, SaleDraft, SaleDraftItem } from '../sale/sale-draft';

export type PaymentStatus = CheckoutValues['payment_status'];
export type DeliveryStatus = 'delivered' | 'partial' | 'not_delivered';

/** Why a step can't be left. */
export type Refusal = { title: string; message: string; amountError?: string };

const NOT_FOR_FREE: Refusal = {
  title: 'Action denied!',
  message:
    'Zero payment is not allowed in this store. You must enable allow zero payment option in store settings to sell for free.',
};

type Payment = {
  status: PaymentStatus;
  received: number;
  total: number;
  zeroPaymentAllowed: boolean;
};

export function refusePayment({ status, received, total, zeroPaymentAllowed }: Payment): Refusal | undefined {
  if (!zeroPaymentAllowed && (status === 'free' || total === 0)) return NOT_FOR_FREE;
  if (status === 'paid' && received !== total) {
    const message =
      received < total
        ? 'The amount received is less than the sale total. Choose Partial Sale or enter the full amount.'
        : 'The amount received cannot exceed the sale total.';
    return { title: 'Payment amount', message, amountError: 'Paid sales must match the full sale total' };
  }
  if (status !== 'partial') return undefined;
  if (!(received >= 0)) {
    return { title: 'Error', message: 'Enter a valid payment amount', amountError: 'Enter a valid payment amount' };
  }
  if (received === 0) {
    return {
      title: 'Action Denied!',
      message: 'You cannot mark sale as partial with zero payment. Enter a deposit amount to continue.',
    };
  }
  if (received < total) return undefined;
  return {
    title: 'Error',
    message: 'Payment equals total. Choose Complete Sale instead.',
    amountError: 'Use complete sale when payment covers full amount',
  };
}

export const isAllBackordered = ({ backordered_qty, quantity }: SaleDraft) => backordered_qty === quantity;

/** Back-ordered units can't be handed over. */
export function defaultDelivery(sale: SaleDraft): DeliveryStatus {
  if (isAllBackordered(sale)) return 'not_delivered';
  return sale.backordered_qty > 0 ? 'partial' : 'delivered';
}

export function refuseDelivery(status: DeliveryStatus, lines: SaleDraftItem[], owed: number): Refusal | undefined {
  if (status !== 'partial') return undefined;
  if (!lines.some(({ delivered_qty }) => delivered_qty > 0)) {
    return {
      title: 'Error',
      message: 'At least one item must be delivered to mark as partial delivered, otherwise select Not Delivered',
    };
  }
  if (owed > 0 || lines.some(({ reserved_qty }) => reserved_qty > 0)) return undefined;
  return {
    title: 'Error',
    message: 'At least one item must be reserved to mark as partial delivered, otherwise select All Delivered',
  };
}

export function fulfillmentOf(status: DeliveryStatus, sale: SaleDraft): CheckoutValues['fulfillment_status'] {
  if (status !== 'not_delivered') return status;
  return isAllBackordered(sale) ? 'backordered' : 'reserved';
}

/** In a sale of one line without back-ordered units, one unit stays reserved: else the delivery would not be partial. */
export function maxDelivered({ available_qty, backordered_qty }: SaleDraftItem, isSingleLine: boolean): number {
  return isSingleLine && !backordered_qty ? Math.max(0, available_qty - 1) : available_qty;
}
