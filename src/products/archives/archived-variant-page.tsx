import { useAppSettings } from '@/core/display-settings';
import { routeHref } from '@/core/routes/app-routes';
import { useLeavePage } from '@/core/routes/leave-page';
import { Chip } from '@/design/texts/chip';
import { DataPage } from '@/pages/data-page';
import { useRestoreStoreVariant } from '../changes';
import { useStoreArchivedVariant } from '../queries';
import { useProductRoute } from '../use-product-route';
import { ArchivedRecord, RestoreButton } from './archived-record';

/** An archived variant of a product that is still sold. */
export function ArchivedVariantDetailPage() {
  const { formatAmount } = useAppSettings();
  const { storeId, variantId } = useProductRoute();
  const variant = useStoreArchivedVariant(storeId, variantId);
  const { mutateAsync: restore } = useRestoreStoreVariant(storeId);
  const name = variant.data?.title || variant.data?.label;

  const leave = useLeavePage(routeHref('/org/manager/product/archives', { storeId }));

  return (
    <DataPage
      title={name || 'Archived variant'}
      query={variant}
      missing="Archived variant not found."
      footer={
        <RestoreButton
          label="Restore variant"
          restore={() => restore(variantId)}
          restored="Variant restored successfully."
          failed="Unable to restore this variant. Restore its parent product first if that product is also archived."
          onRestored={leave}
        />
      }
    >
      {(record) => (
        <ArchivedRecord
          headline={name || `Variant ${record.id}`}
          tag={<Chip mode="flat">Archived</Chip>}
          intro="This variant is excluded from active stock and selling, but its price, inventory and transaction history are retained."
          facts={{
            Product: record.product_title || record.product,
            Condition: record.condition,
            Barcode: record.barcode || 'None',
            'Quantity snapshot': record.quantity ?? 0,
            'Low stock threshold': record.low_stock_count ?? record.low_threshold ?? 0,
            'Cost price': formatAmount(record.price?.cost || 0),
            'Final price': formatAmount(record.price?.final || 0),
            'Initial price': formatAmount(record.price?.initial || 0),
          }}
          archived_at={record.archived_at}
          archive_reason={record.archive_reason}
        />
      )}
    </DataPage>
  );
}
