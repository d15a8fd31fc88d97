import type { Href } from 'expo-router';
import { INSIGHT_METRICS, type PermissionKey } from '@/core/permissions/permission-codes';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { insightsHref } from '@/insights/sections';
import { useOpenInStore } from '@/stores/use-open-in-store';
import type { QuickAction } from './quick-actions-card';

/** Shortcuts to what this user may do in a store. */
export function useQuickActions(storeId: number, scan: () => void): QuickAction[] {
  const switchAndOpen = useOpenInStore(storeId);
  const permissions = usePermissions();
  const can = (permission: PermissionKey) => permissions.can(permission, storeId);
  const maySeeInsights = can('view_insights') && INSIGHT_METRICS.some((name) => can(`view_insights_${name}`));
  const open = (page: Href) => () => goTo(page);
  /** For pages that always show the store where the user works. */
  const openHere = (page: Href) => () => void switchAndOpen(page);

  const actions: (QuickAction | false)[] = [
    can('make_sales') && {
      key: 'sale',
      title: 'New Sale',
      icon: 'cart-plus',
      onPress: openHere(APP_ROUTES.orgPos),
    },
    can('create_products') && {
      key: 'product',
      title: 'Add Product',
      icon: 'package-variant-plus',
      onPress: open(workspaceRoutes.productForm({ storeId })),
    },
    can('create_expenses') && {
      key: 'expense',
      title: 'Add Expense',
      icon: 'cash-minus',
      onPress: open(APP_ROUTES.orgManagerExpenseRecord),
    },
    can('view_products') && {
      key: 'scan',
      title: 'Scan Product',
      icon: 'barcode-scan',
      onPress: scan,
      disabled: !storeId,
    },
    can('view_customers') && {
      key: 'customers',
      title: 'Customers',
      icon: 'account-group-outline',
      onPress: openHere(APP_ROUTES.orgCustomers),
    },
    can('view_expenses') && {
      key: 'expenses',
      title: 'Expenses',
      icon: 'cash-multiple',
      onPress: openHere(APP_ROUTES.orgManagerExpenses),
    },
    can('view_tasks') && {
      key: 'tasks',
      title: 'My Tasks',
      icon: 'clipboard-text-outline',
      onPress: open(APP_ROUTES.orgMyTasks),
    },
    maySeeInsights && {
      key: 'insights',
      title: 'View Insights',
      icon: 'chart-box-outline',
      onPress: openHere(insightsHref()),
    },
    maySeeInsights &&
      can('use_ai_chat') && {
        key: 'ask-kelvaro',
        title: 'Ask Kelvaro',
        icon: 'robot-outline',
        onPress: open(APP_ROUTES.orgManagerAi),
      },
    { key: 'more', title: 'More', icon: 'dots-horizontal', onPress: open(APP_ROUTES.orgProfile) },
  ];
  return actions.filter((action) => action !== false);
}
