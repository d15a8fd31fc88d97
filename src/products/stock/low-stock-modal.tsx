import { FormTextInput } from '@/forms/text-input';
import type { Variant } from '@/records/variant';
import { useVariantThresholdUpdate } from '../changes';
import { useProductRoute } from '../use-product-route';
import { type OpenFlag, StockDialog, StockFacts, useStockForm } from './stock-dialog';

type LowStockModalProps = { variant: Variant; thresholdModal: OpenFlag; refetch: () => unknown };

/** From which level on a variant counts as low in this store. */
export function LowStockModal({ variant, thresholdModal, refetch }: LowStockModalProps) {
  const { storeId } = useProductRoute();
  const update = useVariantThresholdUpdate(storeId);
  const { available_qty, low_stock_threshold } = variant.inventory_stock;
  const current = low_stock_threshold || variant.low_stock_count;

  const form = useStockForm({
    dialog: thresholdModal,
    start: { threshold: String(current) },
    send: async ({ threshold }) => {
      await update.mutateAsync({ variantId: variant.id, lowStockThreshold: Number(threshold) });
      return { title: 'Threshold updated', message: 'Low stock threshold updated successfully' };
    },
    failed: { title: 'Threshold update failed', message: 'Failed to update threshold' },
    refetch,
    keeps: 'nothing',
  });

  return (
    <StockDialog title="Change Low-stock Threshold" form={form} action="Save">
      <StockFacts
        lines={[
          `Available quantity: ${available_qty}`,
          `Current threshold: ${current}`,
          'Alerts trigger when available quantity drops to this level or below.',
        ]}
      />
      <FormTextInput
        {...form.f.number('threshold', {
          label: 'Low stock threshold',
          validate: (level) => Number(level) >= 0 || 'Low stock threshold must be 0 or higher',
        })}
        placeholder="e.g. 5"
        selectTextOnFocus
      />
    </StockDialog>
  );
}
