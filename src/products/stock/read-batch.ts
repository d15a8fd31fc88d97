import { toAmount } from '@/core/formats/money';
import { fillGaps, type Reply } from '@/core/requests/fill-gaps';
import type { StockBatch } from '@/records/variant';

const batchDefaults: StockBatch = {
  id: 0,
  batch_number: '',
  quantity: 0,
  available_qty: 0,
  issued_qty: 0,
  restored_qty: 0,
  expired_qty: 0,
  is_expired: false,
  cost_price: null,
  mfg_date: null,
  expiry_date: null,
  expired_at: null,
  created_at: '',
  source_type: '',
  source_label: '',
  supplier_name: '',
  supplier_organization_name: '',
  purchase_order_reference: '',
  reference: '',
  received_by_name: '',
  received_at: '',
  note: '',
};

export const readStockBatch = (reply: Reply<StockBatch> | undefined): StockBatch => ({
  ...fillGaps(batchDefaults, reply),
  cost_price: toAmount(reply?.cost_price),
});
