import { Text } from 'react-native-paper';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { AppButton } from '@/design/buttons/button';
import { SurfaceCard } from '@/design/cards/surface-card';
import type { PurchaseOrderLine } from '@/records/purchase-order';
import { useOpenInStore } from '@/stores/use-open-in-store';
import { useStore } from '@/stores/use-store';

type ImportFirstProps = { supplierOrgId: number; storeName: string; missing: PurchaseOrderLine[] };

/**
 * Leads to the supplier's catalog, where the missing goods are chosen already. Imports go to the current store, so this
 * may ask to switch first.
 */
export function ImportFirst({ supplierOrgId, storeName, missing }: ImportFirstProps) {
  const store = useStore().stores.find(({ name }) => name === storeName);
  const openInStore = useOpenInStore(store?.id ?? 0);
  const titles = missing.map(({ title }) => title).join('\n');
  return (
    <SurfaceCard>
      <Text variant="bodyMedium">{`Some of these are not in ${storeName} yet. Import them before you receive them.`}</Text>
      {store && (
        <AppButton
          mode="outlined"
          onPress={() =>
            void openInStore(routeHref(APP_ROUTES.orgManagerSupplierCatalogBrowse, { supplierOrgId, titles }))
          }
        >
          Import items
        </AppButton>
      )}
    </SurfaceCard>
  );
}
