/*
 * Turns the receipt settings of a store into one sentence to show; missing settings read as turned
 * off.
 */
import type { StoreSettings } from '@/records/store';

/**
 * A mode without an entry here, or none at all, gets the general sentence.
 */
const BY_MODE: Record<string, string> = {
  automatic: 'A final receipt will be generated automatically.',
  manual: 'You can generate a final receipt from sale details when ready.',
};

type ReceiptSettings = Partial<Pick<StoreSettings, 'receipt_generation_enabled' | 'final_receipt_mode'>>;

/** Says whether this store issues a final receipt for a sale. */
export function receiptGenerationCopy(settings?: ReceiptSettings | null): string {
  if (!settings?.receipt_generation_enabled) return 'Receipt generation is turned off in store settings.';
  return BY_MODE[settings.final_receipt_mode ?? ''] ?? 'Receipt generation is enabled for this store.';
}
