/** The quantity of a sale, and how much of it comes from reserved stock or is back-ordered. */
export interface SaleUnits {
  quantity: number;
  fromReserved: number;
  backordered: number;
}

/** Changes the quantity. A lower one gives back back-ordered units first, then reserved ones. */
export function withQuantity(units: SaleUnits, wanted: number, available: number): SaleUnits {
  const quantity = Math.min(wanted, available + units.fromReserved + units.backordered);
  const beyond = Math.max(0, quantity - available);
  const fromReserved = Math.min(units.fromReserved, beyond);
  return { quantity, fromReserved, backordered: beyond - fromReserved };
}

/** All free units, and some reserved ones. */
export const withReserved = (fromReserved: number, available: number): SaleUnits => ({
  quantity: available + fromReserved,
  fromReserved,
  backordered: 0,
});

/** All free units, the reserved ones that were chosen, and some back-ordered ones. */
export const withBackorder = ({ fromReserved }: SaleUnits, backordered: number, available: number): SaleUnits => ({
  quantity: available + fromReserved + backordered,
  fromReserved,
  backordered,
});
