import type { StockHistoryEvent } from '@/records/variant';

/** "+5", "0" or "-3". */
function formatDelta(units: number | string | null | undefined): string {
  const change = Number(units) || 0;
  return change > 0 ? `+${change}` : String(change);
}

type Description = {
  change: string;
  left: string;
  tone: 'onInfoContainer' | 'onSuccessContainer' | 'error' | 'warning';
};

const shown = (units: number | null | undefined) => units ?? '';

/** A movement of stock in two lines: what it changed, and what was left. */
export function describeMovement(event: StockHistoryEvent): Description {
  const { event_type, reason_code } = event;
  const available_after = shown(event.available_after);
  const reserved_after = shown(event.reserved_after);
  const damaged_after = shown(event.damaged_after);
  const onHand = `On-hand delta: ${formatDelta(event.qty_delta_on_hand)}`;
  const reserved = `Reserved delta: ${formatDelta(event.qty_delta_reserved)}`;
  const reservedLeft = `Reserved after ${reserved_after}  |  Available after: ${available_after}`;

  if (event_type === 'sale_reserved') return { change: reserved, left: reservedLeft, tone: 'onInfoContainer' };
  if (event_type === 'sale_released') {
    const left = `Reserved after ${reserved_after}  |  Available after ${available_after}`;
    return { change: reserved, left, tone: 'onInfoContainer' };
  }
  if (event_type === 'sale_returned_damaged') {
    const change = `Damaged delta: ${formatDelta(event.qty_delta_damaged)}`;
    return { change, left: `Damaged after ${damaged_after}`, tone: 'error' };
  }
  if (event_type === 'damaged') {
    const left = `Damaged after ${damaged_after}  |  Available after ${available_after}`;
    return { change: onHand, left, tone: 'error' };
  }

  const cameIn = Number(event.qty_delta_on_hand) > 0;
  const tone = cameIn ? 'onInfoContainer' : reason_code === 'sale' ? 'onSuccessContainer' : 'warning';
  if (Number(event.qty_delta_reserved) > 0) return { change: reserved, left: reservedLeft, tone };
  return { change: onHand, left: `Available after: ${shown(event.available_after ?? event.on_hand_after)}`, tone };
}
