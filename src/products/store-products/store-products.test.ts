import type { LowStockVariant } from '@/records/variant';
import { lowStockItem } from './low-stock-sheet';
import { formatPriceSpan } from './price-span';

test.each([
  [null, '', null],
  ['abc', undefined, null],
  [1500, null, '₦1500'],
  ['', '1500', '₦1500'],
  [1500, '1500.00', '₦1500'],
  [0, 20, '₦0 – ₦20'],
])('prices from %p to %p read %p', (min, max, text) => {
  expect(formatPriceSpan(min, max, (amount) => `₦${amount}`)).toBe(text);
});

const rice: LowStockVariant = {
  product_id: 1,
  variant_id: 2,
  product_title: 'Rice',
  variant_label: 'Rice - 5 kg',
  available_qty: 3,
  quantity: 4,
  low_stock_threshold: 10,
};

test.each([
  [{}, '5 kg', 'Low stock', 3],
  [{ available_qty: 0 }, '5 kg', 'Out of stock', 0],
  [{ available_qty: null }, '5 kg', 'Out of stock', 4],
  [{ available_qty: undefined }, '5 kg', 'Low stock', 4],
  [{ variant_label: 'Basmati' }, 'Basmati', 'Low stock', 3],
])('a variant that runs low, with %j', (part, subtitle, status, stock) => {
  const item = lowStockItem({ ...rice, ...part } as LowStockVariant);
  expect([item.subtitle, item.status, item.metrics?.[0]?.value]).toEqual([subtitle, status, stock]);
});
