import { type Report, useReportedWrite } from '@/core/use-reported-write';
import { useVariantDelete, useVariantDuplicate, useVariantHardDelete } from '../changes';

/** What each page asks before an action, and does after it. */
type AskAndNext = Record<'archive' | 'remove', Pick<Report, 'ask' | 'next'>>;

/** Duplicates, archives or deletes a variant, from its own page or from that of its product. */
export function useVariantActions(variantId: number, productId: number, { archive, remove }: AskAndNext) {
  const copying = useVariantDuplicate(productId);
  const archiving = useVariantDelete(productId);
  const deleting = useVariantHardDelete(productId);

  const [duplicateVariant, isCopying] = useReportedWrite(() => copying.mutateAsync(variantId), {
    done: { title: 'Duplicated', message: 'Variant duplicated.' },
    failed: { title: 'Duplicate failed', message: 'Unable to duplicate this variant.' },
  });
  const [archiveVariant, isArchiving] = useReportedWrite(() => archiving.mutateAsync(variantId), {
    done: { title: 'Archived', message: 'Variant archived.' },
    failed: { title: 'Archive failed', message: 'Unable to archive this variant.' },
    ...archive,
  });
  const [deleteVariant, isDeleting] = useReportedWrite(() => deleting.mutateAsync(variantId), {
    done: { title: 'Deleted', message: 'Variant deleted.' },
    failed: { title: 'Delete failed', message: 'Unable to delete this variant.' },
    ...remove,
  });
  return {
    duplicateVariant,
    archiveVariant,
    deleteVariant,
    isCopying,
    isArchiving,
    isDeleting,
    isDeleted: deleting.isSuccess,
  };
}
