/*
 * Checks the form of a delivery and books it as a batch. The form compares the two dates only if
 * both are given and accepts the same day for both; a purchase needs a supplier name that is more
 * than blanks. receiveBatch then fills in what was left out, with null for dates and an empty
 * string for the supplier.
 */
import { z } from 'zod';
import type { BatchDraft } from '@/records/variant';
import { day } from '../core/body';
import type { Data } from '../core/data';
import { units } from '../sales/forms';
import { type Occasion, receive } from './booking';
import type { BatchRow } from './rows';

export const someUnits = units.positive('must be greater than zero');

/** A delivery as the app sends it. */
export const batchForm = z
  .strictObject({
    batch_number: z.string(),
    quantity: someUnits,
    cost_price: z.number().min(1, 'is required'),
    reason_code: z.enum(['restocked', 'purchase_received']),
    mfg_date: day.optional(),
    expiry_date: day.optional(),
    supplier_name: z.string().optional(),
    note: z.string(),
  })
  .refine(({ mfg_date, expiry_date }) => !mfg_date || !expiry_date || expiry_date >= mfg_date, {
    path: ['expiry_date'],
    error: 'Expiry date cannot be before the manufacture date.',
  })
  .refine(({ reason_code, supplier_name }) => reason_code !== 'purchase_received' || supplier_name?.trim(), {
    path: ['supplier_name'],
    error: 'Supplier name is required.',
  });

/**
 * The note is taken from the draft, so the occasion need not have one, and one that it has is
 * overwritten. Both reason codes of the form lead to the source "supply"; "opening_stock" can only
 * come from callers that build the occasion themselves.
 */
export function receiveBatch(data: Data, occasion: Omit<Occasion, 'note'>, draft: BatchDraft): BatchRow {
  const { batch_number, quantity, cost_price, mfg_date, expiry_date, supplier_name = '', note } = draft;
  return receive(data, { ...occasion, note }, quantity, {
    source_type: occasion.reason_code === 'opening_stock' ? 'opening_stock' : 'supply',
    batch_number,
    cost_price,
    mfg_date: mfg_date ?? null,
    expiry_date: expiry_date ?? null,
    supplier_name,
  });
}
