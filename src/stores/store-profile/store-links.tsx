import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { ActionTileGrid, type ActionTileItem } from '@/design/cards/action-grid';
import { useOpenInStore } from '../use-open-in-store';

type Link = ActionTileItem & { isShown: boolean };

export function StoreLinks({ storeId }: { storeId: number }) {
  const openInStore = useOpenInStore(storeId);
  const { can } = usePermissions();
  const links: Link[] = [
    {
      key: 'customers',
      label: 'Customers',
      icon: 'account-group-outline',
      isShown: can('view_customers', storeId),
      onPress: () => void openInStore(APP_ROUTES.orgCustomers),
    },
    {
      key: 'suppliers',
      label: 'Suppliers',
      icon: 'truck-outline',
      isShown: can('view_suppliers', storeId),
      onPress: () => goTo(APP_ROUTES.orgManagerSuppliers),
    },
    {
      key: 'expenses',
      label: 'Expenses',
      icon: 'cash-multiple',
      isShown: can('view_expenses', storeId),
      onPress: () => void openInStore(APP_ROUTES.orgManagerExpenses),
    },
  ];
  const shown = links.filter(({ isShown }) => isShown);
  return shown.length ? <ActionTileGrid columns={3} items={shown} /> : null;
}
