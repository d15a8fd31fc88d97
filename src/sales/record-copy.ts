type AfterRecord = { amountDueAfter: number; deliveredQtyAfter: number; totalQty: number };

/** Whether a sale is paid and handed over, by its figures after a record. */
export const isSaleCompleted = ({ amountDueAfter, deliveredQtyAfter, totalQty }: AfterRecord) =>
  amountDueAfter <= 0 && totalQty > 0 && deliveredQtyAfter >= totalQty;

/** `hasPayment`: else goods alone were handed over. */
export function saleRecordSuccessCopy(isCompleted: boolean, isPaid: boolean, hasPayment: boolean) {
  if (isCompleted) return { title: 'Sale completed', message: 'Sale completed successfully.' };
  if (hasPayment) {
    const message = isPaid ? 'Payment recorded. Delivery is still outstanding.' : 'Payment recorded successfully.';
    return { title: 'Payment recorded', message };
  }
  const message = isPaid ? 'Delivery recorded. The rest is still outstanding.' : 'Delivery recorded successfully.';
  return { title: 'Delivery recorded', message };
}
