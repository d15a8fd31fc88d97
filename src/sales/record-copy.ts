type AfterRecord = { amountDueAfter: number; deliveredQtyAfter: number; totalQty: number };

/** Whether a sale is paid and handed over, by its figures after a record. */
export const isSaleCompleted = ({ amountDueAfter, deliveredQtyAfter, totalQty }: AfterRecord) =>
  amountDueAfter <= 0 && totalQty > 0 && deliveredQtyAfter >= totalQty;

/** `hasPayment`: else goods alone were handed over. */
export function saleRecordSuccessCopy(isCompleted: boolean, isPaid: boolean, hasPayment: boolean) {
  if (isCompleted) return { title: 'Sale completed', message: 'Sale completed successfully.' };
  const [what, left] = hasPayment ? ['Payment', 'Delivery'] : ['Delivery', 'The rest'];
  const message = isPaid ? `${what} recorded. ${left} is still outstanding.` : `${what} recorded successfully.`;
  return { title: `${what} recorded`, message };
}
