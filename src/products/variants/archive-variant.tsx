import type { OpenFlag } from '@/core/use-boolean';
import { useReportedWrite } from '@/core/use-reported-write';
import { NamedConfirmation } from '@/forms/named-confirmation';
import { useVariantDelete } from '../changes';

type ArchiveVariantProps = {
  dialog: OpenFlag;
  variantId: number;
  /** The name that the user has to type. */
  label: string;
  productId: number;
};

/** Asks before a variant is archived, and stays open until that is done. */
export function ArchiveVariant({ dialog, variantId, label, productId }: ArchiveVariantProps) {
  const archiving = useVariantDelete(productId);
  const [archive, isArchiving] = useReportedWrite(() => archiving.mutateAsync(variantId), {
    done: { title: 'Archived', message: 'Variant moved to Archives' },
    failed: { title: 'Archive failed', message: 'Failed to archive variant' },
    next: dialog.onFalse,
  });
  return (
    <NamedConfirmation
      visible={Boolean(dialog.value)}
      onClose={dialog.onFalse}
      title="Archive Variant"
      icon="archive"
      description={`Move ${label} to Archives.`}
      sideEffects={[
        'This variant will no longer appear in active product, POS, or inventory lists.',
        'Its inventory, stock history, pricing, batches, and barcode information will be preserved.',
        'You can restore the variant later while its parent product is active.',
      ]}
      consent="I understand that this variant will be moved out of active use until it is restored."
      name={label}
      isRunning={isArchiving}
      onConfirm={() => void archive()}
    />
  );
}
