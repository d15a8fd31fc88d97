/** What the seller sells, and how much of it is not free: held for earlier customers, or not there yet. */
export interface SaleUnits {
  quantity: number;
  fromReserved: number;
  backordered: number;
}

/** Another quantity. A lower one gives back first what is not there yet, then what is held for others. */
export function withQuantity(units: SaleUnits, wanted: number, available: number): SaleUnits {
  const quantity = Math.min(wanted, available + units.fromReserved + units.backordered);
  const beyond = Math.max(0, quantity - available);
  const fromReserved = Math.min(units.fromReserved, beyond);
  return { quantity, fromReserved, backordered: beyond - fromReserved };
}

/** All that is free, and as many of those held for others. */
export const withReserved = (fromReserved: number, available: number): SaleUnits => ({
  quantity: available + fromReserved,
  fromReserved,
  backordered: 0,
});

/** All that is there for this sale, and as many that are not there yet. */
export const withBackorder = ({ fromReserved }: SaleUnits, backordered: number, available: number): SaleUnits => ({
  quantity: available + fromReserved + backordered,
  fromReserved,
  backordered,
});
