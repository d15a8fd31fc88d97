/** Today in UTC, as the backend counts days. */
export const today = () => new Date().toISOString().slice(0, 10);

export const aboveZero = (label: string) => (amount: string) =>
  Number(amount) > 0 || `${label} must be greater than zero.`;
