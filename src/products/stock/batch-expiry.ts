import dayjs from 'dayjs';
import type { StockBatch } from '@/records/variant';

/** Shares of a batch's shelf life, in per cent. */
export type ExpiryThresholds = { warning: number; critical: number };

type Expiry = { expiryStatus: string; statusColor: 'errorContainer' | 'error' | 'warning' | 'success' };

/** Grades the days left against the shelf life of the batch. */
export function getItemExpiryStatus(
  { mfg_date, expiry_date }: Pick<StockBatch, 'mfg_date' | 'expiry_date'>,
  { warning, critical }: ExpiryThresholds,
): Expiry {
  const healthy: Expiry = { expiryStatus: 'Healthy', statusColor: 'success' };
  if (!expiry_date) return healthy;
  const expiry = dayjs(expiry_date);
  const daysLeft = expiry.diff(dayjs(), 'day', true);
  const shelfLife = mfg_date ? expiry.diff(dayjs(mfg_date), 'day', true) : 0;
  const isWithin = (share: number) => daysLeft <= Math.ceil((shelfLife * share) / 100);

  if (daysLeft <= 0) return { expiryStatus: 'Expired', statusColor: 'errorContainer' };
  if (isWithin(critical)) return { expiryStatus: 'About to expire', statusColor: 'error' };
  if (isWithin(warning)) return { expiryStatus: 'Will expire soon', statusColor: 'warning' };
  return healthy;
}
