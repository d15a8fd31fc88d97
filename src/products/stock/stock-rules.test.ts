import type { StockBatch, StockHistoryEvent } from '@/records/variant';
import { BLANK_ADJUSTMENT, removesUnits, toAdjustRequest } from './adjustment';
import { getItemExpiryStatus } from './batch-expiry';
import { groupByMonth } from './batch-months';
import { describeMovement } from './describe-movement';
import { readStockBatch } from './read-batch';

beforeEach(() => jest.useFakeTimers({ now: new Date(2027, 0, 10, 12) }));
afterEach(() => jest.useRealTimers());

test.each([
  ['2026-10-02', '2027-01-30', 'Will expire soon'],
  ['2026-10-02', '2027-01-10', 'Expired'],
  ['2026-10-12', '2027-01-20', 'About to expire'],
  // A tenth of 15 days counts as two.
  ['2026-12-28', '2027-01-12', 'About to expire'],
  ['2026-10-02', '2027-03-30', 'Healthy'],
  [null, '2027-01-11', 'Healthy'],
  [null, '2027-01-09', 'Expired'],
  ['2026-10-02', null, 'Healthy'],
])('made %s, good until %s: %s', (mfg_date, expiry_date, status) => {
  const batch = { mfg_date, expiry_date };
  expect(getItemExpiryStatus(batch, { warning: 20, critical: 10 }).expiryStatus).toBe(status);
});

const [three, setToFive] = [
  { mode: 'delta', quantity: 3 },
  { mode: 'set', set_to: 5 },
];
test.each<[typeof BLANK_ADJUSTMENT.reason_code, Partial<typeof BLANK_ADJUSTMENT>, removes: boolean, says: object]>([
  ['recount', {}, false, setToFive],
  ['correction', {}, false, setToFive],
  ['damaged', { repairable: 'yes' }, true, { ...three, repairable: true }],
  ['damaged', { repairable: 'no' }, true, { ...three, repairable: false }],
  ['lost', { direction: 'increase', repairable: 'no' }, true, three],
  ['expired', {}, true, three],
  ['sample', {}, true, three],
  ['staff_use', {}, true, three],
  ['giveaway', {}, true, three],
  ['supplier_return', {}, true, three],
  ['other', { direction: 'decrease' }, true, { ...three, reason_text: 'Moved', direction: 'decrease' }],
  ['other', { direction: 'increase' }, false, { ...three, reason_text: 'Moved', direction: 'increase' }],
])('stock corrected as %s %j: takes units away: %s', (reason_code, chosen, removes, says) => {
  const typed = {
    ...BLANK_ADJUSTMENT,
    reason_code,
    other_reason: ' Moved ',
    quantity: '3',
    set_to: '5',
    batch_id: '7',
  };
  expect(removesUnits({ ...typed, ...chosen })).toBe(removes);
  expect(toAdjustRequest({ ...typed, ...chosen })).toEqual({ reason_code, batch_id: 7, ...says });
});

test('batches stand under their months, the latest first', () => {
  const times = ['2027-01-03T09:00:00', '2026-12-30T09:00:00', '2027-01-01T09:00:00', '2026-01-05T09:00:00', ''];
  const batches = times.map((created_at, id) => ({ id, created_at }) as StockBatch);
  const rows = groupByMonth(batches).map((row) => ('heading' in row ? row.heading : row.id));
  expect(rows).toEqual(['Unknown date', 4, 'This Month', 0, 2, 'Last Month', 1, 'Jan 2026', 3]);
});

test.each<[Partial<StockHistoryEvent>, change: string, left: string, tone: string]>([
  [{ qty_delta_on_hand: 10 }, 'On-hand delta: +10', 'Available after: 7', 'onInfoContainer'],
  [{ qty_delta_on_hand: -2, reason_code: 'sale' }, 'On-hand delta: -2', 'Available after: 7', 'onSuccessContainer'],
  [{ qty_delta_on_hand: -2, reason_code: 'damaged' }, 'On-hand delta: -2', 'Available after: 7', 'warning'],
  [{ qty_delta_reserved: 2 }, 'Reserved delta: +2', 'Reserved after 3  |  Available after: 7', 'warning'],
  [
    { event_type: 'sale_released', qty_delta_reserved: -2 },
    'Reserved delta: -2',
    'Reserved after 3  |  Available after 7',
    'onInfoContainer',
  ],
  [
    { event_type: 'damaged', qty_delta_on_hand: -1 },
    'On-hand delta: -1',
    'Damaged after 1  |  Available after 7',
    'error',
  ],
])('movement %j', (event, change, left, tone) => {
  const after = { on_hand_after: 10, available_after: 7, reserved_after: 3, damaged_after: 1 };
  expect(describeMovement({ ...after, ...event } as StockHistoryEvent)).toEqual({ change, left, tone });
});

test('missing numbers of a batch are 0, but an unknown cost stays unknown', () => {
  expect(readStockBatch({ id: 7, cost_price: '50.50', available_qty: null } as object)).toMatchObject({
    cost_price: 50.5,
    available_qty: 0,
    issued_qty: 0,
  });
  expect(readStockBatch({ id: 7 }).cost_price).toBeNull();
});
