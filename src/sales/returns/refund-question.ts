import { confirm } from '@/core/alerts/confirm';

/** Once it is booked, a wrong refund may be out of reach: one that was forgotten, or entered before the goods changed. */
export const isRefundMeant = async (refund: number, due: number, formatAmount: (amount: number) => string) =>
  refund === due ||
  confirm({
    title: `Refund ${formatAmount(refund)}?`,
    message: `${formatAmount(due)} of what was paid is due back to the customer.`,
    confirmLabel: `Refund ${formatAmount(refund)}`,
    cancelLabel: 'Go back',
  });
