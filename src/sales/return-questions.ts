import { confirm } from '@/core/alerts/confirm';
import { roundMoney } from '@/core/formats/money';
import type { Sale, SaleItem } from '@/records/sale';
import { itemName } from './item-name';

type FormatAmount = (amount: number) => string;

const isMeant = (what: string, message: string) =>
  confirm({ title: `${what}?`, message, confirmLabel: what, cancelLabel: 'Go back' });

/** Nobody swaps good ones for the very same: most likely what came back is broken. */
export const isAsNewMeant = async ([same]: SaleItem[]) =>
  !same ||
  isMeant('Sell it as new', `${itemName(same)} goes out for the very same. What came back goes on sale again.`);

/** Once it is booked, a wrong refund may be out of reach: one that was forgotten, or entered before the goods changed. */
export const isRefundMeant = async (refund: number, due: number, formatAmount: FormatAmount) =>
  refund === due ||
  isMeant(
    `Refund ${formatAmount(refund)}`,
    `${formatAmount(due)} of what was paid is due back to the customer.${refund > due ? ' They will owe the rest again.' : ' The rest stays due: if the shop keeps it, say so in the note.'}`,
  );

/** So may be what is collected for goods that go out in exchange. */
export const isPaymentMeant = async (
  payment: number,
  missing: number,
  formatAmount: FormatAmount,
  { customer }: Pick<Sale, 'customer'>,
) =>
  payment === missing ||
  isMeant(
    `Collect ${formatAmount(payment)}`,
    `${missing ? formatAmount(missing) : 'Nothing'} is left to pay for the replacement.${payment < missing ? ` The customer will still owe ${formatAmount(roundMoney(missing - payment))} for it${customer ? '' : ', and nobody will know who that is'}.` : ''}`,
  );
