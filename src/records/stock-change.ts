import type { BatchDraft } from './variant';

export type StockReasonCode =
  | 'recount'
  | 'damaged'
  | 'lost'
  | 'received'
  | 'correction'
  | 'restocked'
  | 'purchase_received'
  | 'expired'
  | 'sample'
  | 'staff_use'
  | 'giveaway'
  | 'supplier_return'
  | 'other';

/** New units. A draft that was edited may have further fields. */
export type RestockRequest = BatchDraft;

export interface StockTransferRequest {
  variant_id: number;
  from_store_id: number;
  to_store_id: number;
  quantity: number;
  note?: string;
}

export type StockAdjustRequest = {
  reason_code: StockReasonCode;
  note?: string;
  /** Only for the reason "other". */
  reason_text?: string;
  direction?: 'increase' | 'decrease';
  batch_id?: number;
  /** Only for the reason "damaged". */
  repairable?: boolean;
} & ({ mode: 'set'; set_to: number } | { mode: 'delta'; quantity: number });

/** Brings written-off units back into stock. */
export interface StockRestoreRequest {
  pool: 'damaged' | 'lost';
  quantity: number;
  condition: 'new' | 'used';
  note?: string;
  /** The selling price, only for used units. */
  price?: number;
}
