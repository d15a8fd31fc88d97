import { confirm } from '@/core/alerts/confirm';

type FormatAmount = (amount: number) => string;

const isMeant = (what: string, message: string) =>
  confirm({ title: `${what}?`, message, confirmLabel: what, cancelLabel: 'Go back' });

/** Once it is booked, a wrong refund may be out of reach: one that was forgotten, or entered before the goods changed. */
export const isRefundMeant = async (refund: number, due: number, formatAmount: FormatAmount) =>
  refund === due ||
  isMeant(
    `Refund ${formatAmount(refund)}`,
    `${formatAmount(due)} of what was paid is due back to the customer.${refund > due ? ' They will owe the rest again.' : ''}`,
  );

/** So may be what is collected for goods that cost more than those that come back. */
export const isPaymentMeant = async (payment: number, missing: number, formatAmount: FormatAmount) =>
  payment === missing ||
  isMeant(
    `Collect ${formatAmount(payment)}`,
    `The replacement costs ${missing ? `${formatAmount(missing)} more` : 'no more'} than what comes back.`,
  );
