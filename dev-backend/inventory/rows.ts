import type { StockSource } from '@/records/variant';
import type { Collection } from '../core/collection';

/** A variant that a store stocks, with its low-stock threshold. The movements say how many units there are. */
export interface ShelfRow {
  id: number;
  store: number;
  variant: number;
  low_stock_threshold: number;
  backorder_allowed: boolean;
}

/** Units of a variant that came into a store together. How many are left follows from the movements. */
export interface BatchRow {
  id: number;
  store: number;
  variant: number;
  batch_number: string;
  cost_price: number;
  mfg_date: string | null;
  expiry_date: string | null;
  source_type: StockSource;
  supplier_name: string;
  /** The order with which the units were bought. */
  purchase_order: number | null;
  received_by: number | null;
  created_at: string;
  note: string;
}

/** By how much a movement changes each counter. */
export interface Change {
  on_hand?: number;
  reserved?: number;
  damaged?: number;
  lost?: number;
  /** Units that were sold before they came in. */
  backordered?: number;
}

/** One change of stock. Every quantity that a page shows is a sum of these. */
export interface MovementRow extends Required<Change> {
  id: number;
  store: number;
  variant: number;
  batch: number | null;
  event_type: string;
  reason_code: string;
  /** The line of the sale that the units are for. */
  sale_item: number | null;
  user: number | null;
  created_at: string;
  note: string;
}

declare module '../core/data' {
  interface Collections {
    shelves: Collection<ShelfRow>;
    batches: Collection<BatchRow>;
    movements: Collection<MovementRow>;
  }
  interface PathRowsInStore {
    batch: BatchRow;
  }
}
