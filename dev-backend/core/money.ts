/** Rounds to two decimals, halves away from zero, by the decimal digits: 1.255 becomes 1.26. */
export function roundMoney(amount: number): number {
  if (Number.isInteger(amount)) return amount;
  const size = Math.abs(amount);
  return Math.sign(amount) * Number(`${Math.round(Number(`${size.toFixed(8)}e2`))}e-2`);
}

export function sum<Item>(items: readonly Item[], value: (item: Item) => number): number {
  return items.reduce((total, item) => roundMoney(total + value(item)), 0);
}

/** A percentage with one decimal; 0 if the whole is 0. */
export const percent = (part: number, whole: number): number =>
  whole === 0 ? 0 : Math.round((part / whole) * 1000) / 10;
