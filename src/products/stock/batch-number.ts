/** A number for the next batch of a variant. */
export function suggestBatchNumber(taken: string[]): string {
  const day = new Date().toISOString().slice(0, 10).replaceAll('-', '');
  const number = Math.floor(Math.random() * 1000);
  const suggestion = `BN-${day}-${String(number).padStart(3, '0')}`;
  return taken.includes(suggestion) ? suggestBatchNumber(taken) : suggestion;
}
