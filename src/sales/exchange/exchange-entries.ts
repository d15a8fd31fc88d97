import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { stockFigures } from '@/pos/stock-allocation';
import type { Sale, SaleItem } from '@/records/sale';
import type { MoneyMove, SaleExchangeRequest } from '@/records/sale-requests';
import type { StoreSettings } from '@/records/store';
import type { VariantOnSale } from '@/records/variant';
import { itemName } from '../item-name';
import { keptIn, priceBack } from '../line-price';
import {
  getSaleItemVariantId,
  type ReturnEntry,
  refundable,
  returnableQty,
  toReturnedLine,
} from '../returns/return-rules';

/** A variant that can go out. */
export interface ReplacementOption {
  value: number;
  label: string;
  title?: string;
  available: number;
  product: string;
  /** The last price, and the one that a buyer hears first: what the till takes lies between them. */
  price: number;
  called: number;
}

/** One that does, at the prices that it had when it was chosen. */
export interface ReplacementLine extends ReplacementOption {
  key: number;
  quantity: number;
}

/** An amount as it is typed. */
type TypedMove = { amount: string; method: MoneyMove['method'] };

/** All that was entered for an exchange. */
export interface ExchangeEntries {
  /** Ids of the sale's lines, in the order in which they were ticked. */
  ticked: ReadonlySet<number>;
  /** What was said of a line. It stays when the line is unticked. */
  returns: Readonly<Record<number, ReturnEntry>>;
  replacements: readonly ReplacementLine[];
  /** Stands in the box, and was not added yet. */
  chosen?: ReplacementOption;
  refund: TypedMove;
  payment: TypedMove;
  note: string;
}

export type ChangeEntries = (changes: (now: ExchangeEntries) => Partial<ExchangeEntries>) => void;

export const NO_ENTRIES: ExchangeEntries = {
  ticked: new Set(),
  returns: {},
  replacements: [],
  refund: { amount: '0', method: 'cash' },
  payment: { amount: '0', method: 'cash' },
  note: '',
};

const FIRST_ENTRY: ReturnEntry = { qty: 1, conditions: [], conditionsQty: {}, reason: 'wrong_item' };

/** How a line comes back, should it be ticked: at least one unit, and no more than there are. */
export const entryOf = (item: SaleItem, said = FIRST_ENTRY): ReturnEntry => ({
  ...said,
  qty: Math.min(said.qty || 1, returnableQty(item)),
});

const tickedItems = ({ items }: Sale, { ticked }: ExchangeEntries) =>
  [...ticked].flatMap((id) => items.filter((item) => item.id === id));

/** What comes back. A ticked line that came back in the meantime does not do so again. */
export const returnedItems = (sale: Sale, entries: ExchangeEntries) =>
  tickedItems(sale, entries).filter((item) => returnableQty(item) > 0);

/** What the units that come back were sold for, and what was given free of them. Both count. */
function worthBack(sale: Sale, entries: ExchangeEntries) {
  const kept = keptIn(sale);
  return returnedItems(sale, entries).map((item) => {
    const { qty } = entryOf(item, entries.returns[item.id]);
    const { quantity, given_free } = item;
    const free = priceBack({ quantity, total_price: given_free ?? 0 }, kept(item), qty);
    return { item, qty, sold: priceBack(item, kept(item), qty), free };
  });
}

export const returnedValue = (sale: Sale, entries: ExchangeEntries) =>
  roundMoney(sumOf(worthBack(sale, entries), ({ sold, free }) => sold + free));

/** Prices of some units that make up their worth. Where that can't be divided evenly, some cost a cent more. */
function dividedPrices(worth: number, units: number) {
  const cents = Math.round(worth * 100);
  const dearer = cents % units;
  const price = (cents - dearer) / units;
  return [
    { price: price / 100, left: units - dearer },
    { price: (price + 1) / 100, left: dearer },
  ];
}

/**
 * What goes out at which price. One that goes out for one that came back costs what that was sold for, as far as the till
 * would take that; the very same always does. More than came back cost their last price.
 */
export function pricedLines(sale: Sale, entries: ExchangeEntries): ReplacementLine[] {
  const back = worthBack(sale, entries).flatMap(({ item, qty, sold, free }) =>
    dividedPrices(sold + free, qty).map((units) => ({
      ...units,
      variant: getSaleItemVariantId(item),
      product: item.product_title,
    })),
  );
  const out = entries.replacements.map((line) => ({ line, left: line.quantity, unitsAt: new Map<number, number>() }));
  const takeOut = (one: (typeof out)[0], units: number, price: number) => {
    one.left -= units;
    if (units > 0) one.unitsAt.set(price, (one.unitsAt.get(price) ?? 0) + units);
  };
  const swaps = out.flatMap((one) =>
    back.map((sold) => {
      const { value, product, price: last, called } = one.line;
      // A gift may be swapped for another size.
      const isSame = sold.variant === value || (sold.price === 0 && sold.product === product);
      const price = isSame ? sold.price : Math.max(last, Math.min(sold.price, called));
      return { one, sold, price, gap: isSame ? -1 : Math.abs(sold.price - price) };
    }),
  );
  // Whatever fits best goes out for each other.
  for (const { one, sold, price } of swaps.sort((a, b) => a.gap - b.gap)) {
    const units = Math.min(sold.left, one.left);
    sold.left -= units;
    takeOut(one, units, price);
  }
  for (const one of out) takeOut(one, one.left, one.line.price);
  return out.flatMap(({ line, unitsAt }) => [...unitsAt].map(([price, quantity]) => ({ ...line, quantity, price })));
}

export const totalOf = (lines: ReplacementLine[]) =>
  roundMoney(sumOf(lines, ({ price, quantity }) => roundMoney(price * quantity)));
export const replacementTotal = (sale: Sale, entries: ExchangeEntries) => totalOf(pricedLines(sale, entries));

/**
 * What is left to pay for the goods that go out; below zero, what is left for the customer. Goods that were not paid for yet
 * pay for no others, and those that were given free bring no money back.
 */
function balanceOf(sale: Sale, entries: ExchangeEntries): number {
  const back = worthBack(sale, entries);
  const sold = sumOf(back, (units) => units.sold);
  const credit = Math.max(0, Math.min(sold, refundable(sale) - sale.net_price + sold));
  const givenFree = sale.payment_status === 'free' ? sold : sumOf(back, ({ free }) => free);
  const cost = Math.max(0, replacementTotal(sale, entries) - givenFree);
  return roundMoney(cost - credit);
}

export const dueInExchange = (sale: Sale, entries: ExchangeEntries) => Math.max(0, -balanceOf(sale, entries));
export const missingInExchange = (sale: Sale, entries: ExchangeEntries) => Math.max(0, balanceOf(sale, entries));

/** What these cost beyond the returned goods is to be collected. */
export function withReplacements(sale: Sale, entries: ExchangeEntries, replacements: ReplacementLine[]) {
  const next = { ...entries, replacements };
  const more = roundMoney(replacementTotal(sale, next) - returnedValue(sale, next));
  return more > 0 ? { ...next, payment: { ...entries.payment, amount: more.toFixed(2) } } : next;
}

/** Adds one unit of a variant. */
export function withReplacement(sale: Sale, entries: ExchangeEntries, chosen: ReplacementOption): ExchangeEntries {
  const { replacements } = entries;
  const key = (replacements.at(-1)?.key ?? 0) + 1;
  const lines = [...replacements, { ...chosen, key, quantity: 1 }];
  return withReplacements(sale, { ...entries, chosen: undefined }, lines);
}

const toMove = ({ amount, method }: TypedMove): MoneyMove => ({ amount: roundMoney(Number(amount)), method });

export const toExchange = (sale: Sale, entries: ExchangeEntries): SaleExchangeRequest => ({
  returns: returnedItems(sale, entries).map((item) => toReturnedLine(item.id, entryOf(item, entries.returns[item.id]))),
  replacements: pricedLines(sale, entries).map(({ value, quantity, price }) => ({
    variant_id: value,
    quantity,
    price,
  })),
  refund: toMove(entries.refund),
  payment: toMove(entries.payment),
  note: entries.note.trim() || 'Sale exchange',
  delivery_method: 'pickup',
});

/** What is free to go out: some of what lies on the shelf may be held for others. */
export const availableQty = ({ inventory_stock }: VariantOnSale) => Math.max(0, inventory_stock.available_qty);
export const replacementPrice = ({ price }: VariantOnSale) => price.final || price.initial;

export const toOption = (variant: VariantOnSale, rules?: StoreSettings): ReplacementOption => ({
  value: variant.id,
  label: `${itemName(variant, ' · ')} (avail ${availableQty(variant)})`,
  title: itemName(variant),
  available: availableQty(variant),
  product: variant.product_title,
  price: replacementPrice(variant),
  called: stockFigures(variant, rules).unitPrice,
});
