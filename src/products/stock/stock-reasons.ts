import { capitalizeStr } from '@/core/formats/text';
import type { SelectOption } from '@/records/option';
import type { StockReasonCode } from '@/records/stock-change';

/** Reasons that set the stock to a counted quantity. */
const SET_ONLY_STOCK_REASONS: readonly StockReasonCode[] = ['recount', 'correction'];

/** Reasons that remove units. */
const DECREASE_STOCK_REASONS: readonly StockReasonCode[] = [
  'damaged',
  'lost',
  'expired',
  'sample',
  'staff_use',
  'giveaway',
  'supplier_return',
];

export const isSetOnlyStockReason = (code?: string | null) => SET_ONLY_STOCK_REASONS.some((reason) => reason === code);
export const isDecreaseStockReason = (code?: string | null) => DECREASE_STOCK_REASONS.some((reason) => reason === code);

export const STOCK_REASON_HINTS: Readonly<Record<StockReasonCode, string>> = {
  recount: 'Sets stock to the actual counted quantity.',
  damaged: 'Removes sellable units into the damaged pool. Enter how many units were damaged.',
  lost: 'Removes sellable units into the lost pool. Enter how many units are missing.',
  received: 'Adds received stock into this store.',
  correction: 'Sets stock to the corrected absolute quantity.',
  restocked: 'Adds new stock to this store.',
  purchase_received: 'Records a supplier purchase receipt into this store.',
  expired: 'Removes expired sellable units into the lost pool.',
  sample: 'Removes units given out as samples. Stock decreases.',
  staff_use: 'Removes units taken for staff use. Stock decreases.',
  giveaway: 'Removes units given away. Stock decreases.',
  supplier_return: 'Removes units returned to the supplier. Stock decreases.',
  other: 'Use a reason that is not listed. Say whether the units are added or removed.',
};

const optionsOf = <Code extends StockReasonCode>(...codes: Code[]): SelectOption<Code>[] =>
  codes.map((code) => ({ label: capitalizeStr(code), value: code }));

export const receivingReasons = optionsOf('restocked', 'purchase_received');

export const adjustmentReasons = optionsOf(
  'recount',
  'damaged',
  'lost',
  'expired',
  'correction',
  'sample',
  'staff_use',
  'giveaway',
  'supplier_return',
  'other',
);
