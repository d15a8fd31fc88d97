/** With a fixed price, customers hear the final price from the start. Takes prices, or multipliers of the cost. */
export const startAtFinal = <Prices extends { initial: unknown; final: unknown }>(isFixed: boolean, prices: Prices) =>
  isFixed ? { ...prices, initial: prices.final } : prices;
