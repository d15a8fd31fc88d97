/** A fixed price is the final one from the start, and so is what makes it of the cost. */
export const startAtFinal = <Prices extends { initial: unknown; final: unknown }>(isFixed: boolean, prices: Prices) =>
  isFixed ? { ...prices, initial: prices.final } : prices;
