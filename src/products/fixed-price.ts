/** With a fixed price, the initial price equals the final one. Takes prices, or the multipliers that make them. */
export const applyFixedPrice = <Prices extends { initial: unknown; final: unknown }>(
  isFixed: boolean,
  prices: Prices,
) => (isFixed ? { ...prices, initial: prices.final } : prices);
