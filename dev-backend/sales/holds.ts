import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { moveUnits, serveBackorders } from '../inventory/booking';
import { unitsOf } from './totals';

/** Puts reserved goods back on sale that nobody fetched within the store's `reservation_hold_days`. */
export function endOldHolds(data: Data, now: string): void {
  for (const { id: store, settings } of data.stores.all()) {
    if (!settings.reservation_hold_days) continue;
    const limit = new Date(Date.parse(now) - settings.reservation_hold_days * dayMs).toISOString();
    for (const { items } of data.sales.where('store', store)) {
      for (const item of items) {
        const { reserved } = unitsOf(data, item);
        if (!reserved) continue;
        const held = data.movements.where('sale_item', item.id).findLast((movement) => movement.reserved > 0);
        if (!held || held.created_at > limit) continue;
        const occasion = { store, variant: item.variant, user: null, created_at: now, reason_code: 'sale' };
        moveUnits(data, { ...occasion, sale_item: item.id }, 'sale_released', reserved);
        serveBackorders(data, occasion);
      }
    }
  }
}
