import { confirm } from '@/core/alerts/confirm';

/** Once it is booked, a refund that was forgotten may be out of reach. */
export const isNoRefundMeant = (due: string) =>
  confirm({
    title: 'Refund nothing?',
    message: `${due} of what was paid is due back to the customer.`,
    confirmLabel: 'Refund nothing',
    cancelLabel: 'Go back',
  });
