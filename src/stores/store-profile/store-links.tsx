import { useRouter } from 'expo-router';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES, type AppPage, routeHref } from '@/core/routes/app-routes';
import { isBuilt } from '@/core/routes/is-built';
import { ActionTileGrid, type ActionTileItem } from '@/design/action-grid';
import { useWorkInStore } from '../use-work-in-store';

/** What else belongs to a store. */
export function StoreLinks({ storeId }: { storeId: number }) {
  const router = useRouter();
  const { can } = usePermissions();
  const workHere = useWorkInStore(storeId);
  /** For pages that are about the store in which the user works. */
  const openHere = async (page: AppPage) => (await workHere()) && router.navigate(routeHref(page));
  const links: (Omit<ActionTileItem, 'key'> & { page: AppPage; isShown: boolean })[] = [
    {
      label: 'Customers',
      icon: 'account-group-outline',
      page: APP_ROUTES.orgCustomers,
      isShown: can('view_customers', storeId),
      onPress: () => void openHere(APP_ROUTES.orgCustomers),
    },
    {
      label: 'Suppliers',
      icon: 'truck-outline',
      page: APP_ROUTES.orgManagerSuppliers,
      isShown: can('view_suppliers', storeId),
    },
    {
      label: 'Expenses',
      icon: 'cash-multiple',
      page: APP_ROUTES.orgManagerExpenses,
      isShown: can('view_expenses', storeId),
      onPress: () => void openHere(APP_ROUTES.orgManagerExpenses),
    },
  ];
  const shown = links.filter(({ page, isShown }) => isShown && isBuilt(page));
  if (!shown.length) return null;
  return (
    <ActionTileGrid
      columns={3}
      items={shown.map(({ page, isShown: _, ...tile }) => ({
        key: tile.label,
        onPress: () => router.navigate(routeHref(page)),
        ...tile,
      }))}
    />
  );
}
