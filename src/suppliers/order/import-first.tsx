import { useRouter } from 'expo-router';
import { Text } from 'react-native-paper';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { SurfaceCard } from '@/design/area-kit';
import { AppButton } from '@/design/button';
import { useStore } from '@/stores/use-store';
import { useWorkInStore } from '@/stores/use-work-in-store';

type ImportFirstProps = { supplierOrgId: number; storeName: string };

/** Leads to the supplier's catalog. An import goes to the store where the user works, so that changes first. */
export function ImportFirst({ supplierOrgId, storeName }: ImportFirstProps) {
  const router = useRouter();
  const store = useStore().stores.find(({ name }) => name === storeName);
  const workInStore = useWorkInStore(store?.id ?? 0);
  async function open() {
    if (await workInStore()) router.navigate(routeHref(APP_ROUTES.orgManagerSupplierCatalogBrowse, { supplierOrgId }));
  }
  return (
    <SurfaceCard>
      <Text variant="bodyMedium">{`Some of these are not in ${storeName} yet. Import them before you receive them.`}</Text>
      <AppButton mode="outlined" onPress={() => void open()}>
        Import items
      </AppButton>
    </SurfaceCard>
  );
}
