import type { BatchDraft } from '@/records/variant';
import { pricesFromCost, putBatch, type VariantProduct } from './variant-draft';

const batch = (batch_number: string, quantity: number): BatchDraft => ({
  batch_number,
  quantity,
  cost_price: 100,
  reason_code: 'restocked',
  note: '',
});

test('an edited batch replaces its draft, and any other with its number', () => {
  const [first, second, third] = [batch('A', 5), batch('B', 7), batch('C', 1)];
  const quantities = (...given: Parameters<typeof putBatch>) => putBatch(...given).map(({ quantity }) => quantity);
  expect(quantities([first, second], third)).toEqual([5, 7, 1]);
  expect(quantities([first, second, third], batch('B', 9))).toEqual([5, 9, 1]);
  expect(quantities([first, second, third], batch('renamed', 4), first)).toEqual([4, 7, 1]);
  expect(quantities([first, second, third], batch('C', 4), first)).toEqual([4, 7]);
});

test.each([
  ['variable', { initial: 1.5, final: 1.2 }, 10_000, { initial: 15_000, final: 12_000 }],
  ['variable', { initial: 1.5, final: 1.2 }, 33.33, { initial: 50, final: 40 }],
  ['variable', { initial: 0, final: 1.2 }, 100, null],
  ['fixed', { initial: 0, final: 1.1 }, 100, { initial: 110, final: 110 }],
  ['fixed', { initial: 1.5, final: 0 }, 100, null],
] as const)('prices that are %s, by %o, from a cost of %d', (price_type, price_calculator, cost, prices) => {
  expect(pricesFromCost(cost, { price_type, price_calculator } as VariantProduct)).toEqual(prices);
});
