import { Text } from 'react-native-paper';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { SurfaceCard } from '@/design/area-kit';
import { AppButton } from '@/design/button';
import { useTheme } from '@/design/theme/use-theme';
import { useOpenInStore } from '@/stores/use-open-in-store';
import { useStore } from '@/stores/use-store';

/** For goods that the store of the order doesn't sell yet. They are imported where the user works, so that has to be there. */
export function ImportFirst({ supplierOrgId, storeName }: { supplierOrgId: number; storeName: string }) {
  const { colors } = useTheme();
  // The order names its store, and no more: only one of that name can be meant.
  const [store, another] = useStore().stores.filter(({ name }) => name === storeName);
  const openThere = useOpenInStore(store?.id ?? 0);
  return (
    <SurfaceCard>
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        {`What ${storeName} doesn’t sell yet has to be imported there before it can be received.`}
      </Text>
      {store && !another ? (
        <AppButton
          mode="outlined"
          onPress={() => void openThere(routeHref(APP_ROUTES.orgManagerSupplierCatalogBrowse, { supplierOrgId }))}
        >
          Import items
        </AppButton>
      ) : (
        <Text variant="bodyMedium">{`Somebody who works in ${storeName} can import these.`}</Text>
      )}
    </SurfaceCard>
  );
}
