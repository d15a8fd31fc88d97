/** The day that a new record begins with, as the backend's clock has it. */
export const today = () => new Date().toISOString().slice(0, 10);

export const aboveZero = (label: string) => (amount: string) =>
  Number(amount) > 0 || `${label} must be greater than zero.`;
