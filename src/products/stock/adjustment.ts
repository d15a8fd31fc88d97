import type { StockAdjustRequest, StockReasonCode } from '@/records/stock-change';
import { isDecreaseStockReason, isSetOnlyStockReason } from './stock-reasons';

export const BLANK_ADJUSTMENT = {
  reason_code: 'recount' as StockReasonCode,
  repairable: 'yes',
  other_reason: '',
  direction: '' as '' | 'increase' | 'decrease',
  quantity: '',
  set_to: '',
  batch_id: '',
  note: '',
};

type Adjustment = typeof BLANK_ADJUSTMENT;

/** An adjustment that removes units is limited by the stock. */
export const removesUnits = ({ reason_code, direction }: Adjustment) =>
  isDecreaseStockReason(reason_code) || (reason_code === 'other' && direction === 'decrease');

export function toAdjustRequest(values: Adjustment): StockAdjustRequest {
  const { reason_code, note, other_reason, direction, set_to, quantity, batch_id, repairable } = values;
  return {
    reason_code,
    ...(note && { note }),
    ...(reason_code === 'other' && {
      reason_text: other_reason.trim(),
      // The form requires a choice, so it is never empty here.
      direction: direction || 'decrease',
    }),
    ...(isSetOnlyStockReason(reason_code)
      ? { mode: 'set', set_to: Number(set_to) }
      : // Always positive: the reason or the direction says whether units are added.
        { mode: 'delta', quantity: Number(quantity) }),
    batch_id: Number(batch_id),
    ...(reason_code === 'damaged' && { repairable: repairable !== 'no' }),
  };
}
