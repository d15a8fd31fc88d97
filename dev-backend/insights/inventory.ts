/*
 * Reports on the goods in the stores of a scope. Each pair of store and variant is looked up once,
 * and its batches, counters and movements feed the figures. Results are kept per scope object, so
 * callers that pass the same scope share one result, which they must not change. Counters, stock
 * value and aged or low stock describe the present; only the movement and the product velocity
 * follow the days of the scope.
 */
import type { InventoryHealth } from '@/records/insights';
import { dayIn, dayMs } from '../core/days';
import { sum } from '../core/money';
import type { BatchRow } from '../inventory/rows';
import { batchesOf, inventoryOf, movementsOf, stockValue } from '../inventory/stock';
import { lowStock, names, type StockedVariant, stockedVariants } from '../products/records';
import { isWithin, oncePerScope } from './scope';
import { productsIn, soldIn } from './sold';

/**
 * Limits the best sellers and the low stock sample. The counts beside them cover the whole lists.
 */
const sample = 8;

/** A batch is expiring once the days left are at most `warning` per cent of its shelf life. */
function ageOf({ mfg_date, expiry_date }: BatchRow, today: string, warning: number): 'expired' | 'expiring' | 'good' {
  // Goods without an expiry date never age.
  if (!expiry_date) return 'good';
  const daysFrom = (day: string) => (Date.parse(expiry_date) - Date.parse(day)) / dayMs;
  const left = daysFrom(today);
  // A batch counts as expired on its expiry date itself, as it does in the order of sale.
  if (left <= 0) return 'expired';
  // With a shelf life of 100 days and a warning of 20, a batch is expiring from 20 days left; part
  // days round up. Without a manufacturing date the limit is 0, and as `left` is above 0 here, the
  // batch stays good until it expires.
  return left <= Math.ceil(((mfg_date ? daysFrom(mfg_date) : 0) * warning) / 100) ? 'expiring' : 'good';
}

/** Variants with expired or soon expiring batches in stock. */
export const agedStock = oncePerScope((data, { organization, stores, now }) => {
  const today = dayIn(organization.timezone, now);
  const aged = { expired: [] as StockedVariant[], expiring: [] as StockedVariant[] };
  for (const stocked of stockedVariants(data, stores)) {
    // Batches with nothing on hand are left out, or goods sold long ago would still raise a
    // warning.
    const left = batchesOf(data, stocked.store, stocked.variant.id).filter(({ stock }) => stock.on_hand > 0);
    const ages = left.map(({ batch }) => ageOf(batch, today, organization.settings.expiry_warning_threshold));
    if (ages.includes('expired')) aged.expired.push(stocked);
    // Not an "else": a variant with one expired and one expiring batch belongs in both lists.
    if (ages.includes('expiring')) aged.expiring.push(stocked);
  }
  return aged;
});

/** The stock as it is now, and what moved in the period. */
export const inventoryHealth = oncePerScope((data, scope): InventoryHealth => {
  const { stores, sees } = scope;
  const shelves = stockedVariants(data, stores);
  const stock = shelves.map(({ store, variant }) => inventoryOf(data, store, variant.id));
  const units = (count: (row: (typeof stock)[number]) => number) => sum(stock, count);
  // Movements of any date, since the stock value is worked out from this full list. Only `moved`
  // is cut down to the period.
  const movements = shelves.flatMap(({ store, variant }) => movementsOf(data, store, variant.id));
  const moved = movements.filter(({ created_at }) => isWithin(scope, created_at));
  const low = lowStock(data, stores);
  const { expired, expiring } = agedStock(data, scope);
  return {
    status: low.length || expired.length || expiring.length ? 'Needs attention' : 'Healthy',
    low_stock_count: low.length,
    expiring_products_count: expiring.length,
    expired_products_count: expired.length,
    stock: {
      available: units(({ available_qty }) => available_qty),
      reserved: units(({ reserved_qty }) => reserved_qty),
      backordered: units(({ backordered_qty }) => backordered_qty),
      damaged: units(({ damaged_qty }) => damaged_qty),
      lost: units(({ lost_qty }) => lost_qty),
    },
    movement: { events: moved.length, net_on_hand: sum(moved, ({ on_hand }) => on_hand) },
    ...(sees.inventory_value && { inventory_value: stockValue(data, movements) }),
    product_velocity: productsIn(data, soldIn(data, scope))
      .slice(0, sample)
      .map(({ title, units }) => ({ title, units })),
    low_stock_sample: low
      .map(({ store: id, product, variant }) => {
        const { available_qty, low_stock_threshold } = inventoryOf(data, id, variant.id);
        const store = { id, name: data.stores.get(id)?.name ?? '' };
        return { store, product_title: names(product, variant).label, available_qty, low_stock_threshold };
      })
      .sort((a, b) => a.available_qty - b.available_qty)
      .slice(0, sample),
  };
});
