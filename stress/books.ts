import type { Backend } from '../dev-backend/backend';
import { stockOf } from '../dev-backend/inventory/stock';
import { saleTotals } from '../dev-backend/sales/totals';

export interface DealLine {
  variant: number;
  quantity: number;
  /** No other deal has the same, but for one that repeats a deal on purpose. */
  price: number;
}

/** What a customer wants, and what the seller believes became of it. */
export interface Deal {
  lines: DealLine[];
  paid?: number;
  tries: number;
  outcome: 'open' | 'sold' | 'not sold';
}

/** What people were told, to be compared with what the backend has booked. */
export function createBooks(backend: Backend, store: number, variants: readonly number[]) {
  const { data } = backend;
  const deals: Deal[] = [];
  const received = new Map<number, number>();
  const free = (variant: number) => stockOf(data, store, variant).free;
  const atStart = new Map(variants.map((variant) => [variant, free(variant)]));

  const priceOf = ({ lines }: Pick<Deal, 'lines'>) => lines[0]?.price;
  const salesLike = (deal: Deal) =>
    data.sales.filter(({ key, items }) => key !== null && items[0]?.price === priceOf(deal));
  const soldLike = (deal: Deal) =>
    deals.filter((other) => other.outcome === 'sold' && priceOf(other) === priceOf(deal));

  function mistakesOf(deal: Deal): string[] {
    const told = soldLike(deal).map(({ lines, paid }) => JSON.stringify({ lines, paid }));
    const booked = salesLike(deal).map((sale) => {
      const lines = sale.items.map(({ variant, quantity, price }) => ({ variant, quantity, price }));
      return JSON.stringify({ lines, paid: saleTotals(data, sale).amount_paid });
    });
    const [all, allBooked] = [told, booked].map((list) => list.sort().join(' and ') || 'nothing');
    return all === allBooked ? [] : [`Told as sold: ${all}. Booked: ${allBooked}.`];
  }

  function mistakesInStock(variant: number): string[] {
    const sold = deals
      .filter(({ outcome }) => outcome === 'sold')
      .flatMap(({ lines }) => lines)
      .reduce((sum, line) => sum + (line.variant === variant ? line.quantity : 0), 0);
    const expected = (atStart.get(variant) ?? 0) - sold + (received.get(variant) ?? 0);
    return expected === free(variant) ? [] : [`Of ${variant} ${free(variant)} are free, and not ${expected}.`];
  }

  return {
    deals,
    receive: (variant: number, units: number) => received.set(variant, (received.get(variant) ?? 0) + units),
    /** Whether the backend has a sale for this deal that nobody was told of. */
    isBooked: (deal: Deal) => salesLike(deal).length > soldLike(deal).length,
    findMistakes: () => [
      ...backend.findMistakes(),
      ...deals.filter(({ outcome }) => outcome === 'open').map((deal) => `The deal at ${priceOf(deal)} is still open.`),
      ...new Set(deals.flatMap(mistakesOf)),
      ...variants.flatMap(mistakesInStock),
    ],
  };
}

export type Books = ReturnType<typeof createBooks>;
