type AfterRecord = { amountDueAfter: number; deliveredQtyAfter: number; totalQty: number };

/** Whether a sale is paid and handed over, by its figures after a record. */
export const isSaleCompleted = ({ amountDueAfter, deliveredQtyAfter, totalQty }: AfterRecord) =>
  amountDueAfter <= 0 && totalQty > 0 && deliveredQtyAfter >= totalQty;

/** The same words for a payment, a delivery and both at once. */
export function saleRecordSuccessCopy(isCompleted: boolean, isPaid: boolean) {
  if (isCompleted) return { title: 'Sale completed', message: 'Sale completed successfully.' };
  const message = isPaid ? 'Payment recorded. Delivery is still outstanding.' : 'Payment recorded successfully.';
  return { title: 'Payment recorded', message };
}
