import { type Href, useRouter } from 'expo-router';
import { INSIGHT_METRICS, type PermissionKey } from '@/core/permissions/permission-codes';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { insightsHref } from '@/insights/sections';
import { useOpenInStore } from '@/stores/use-open-in-store';
import type { QuickAction } from './quick-actions-card';

type Shortcut = Omit<QuickAction, 'onPress'> & {
  isFor: boolean;
  page: Href;
  /** The page is about the store where the user works, which need not be the one that the shortcuts are for. */
  isOfWorkplace?: boolean;
};

/** What this user may do in a store, as shortcuts. */
export function useQuickActions(storeId: number, scan: () => void): QuickAction[] {
  const router = useRouter();
  const openHere = useOpenInStore(storeId);
  const permissions = usePermissions();
  const can = (permission: PermissionKey) => permissions.can(permission, storeId);
  const maySeeInsights = can('view_insights') && INSIGHT_METRICS.some((name) => can(`view_insights_${name}`));

  const pages: Shortcut[] = [
    {
      key: 'sale',
      title: 'New Sale',
      icon: 'cart-plus',
      isFor: can('make_sales'),
      page: APP_ROUTES.orgPos,
      isOfWorkplace: true,
    },
    {
      key: 'product',
      title: 'Add Product',
      icon: 'package-variant-plus',
      isFor: can('create_products'),
      page: workspaceRoutes.productForm({ storeId }),
    },
    {
      key: 'expense',
      title: 'Add Expense',
      icon: 'cash-minus',
      isFor: can('create_expenses'),
      page: APP_ROUTES.orgManagerExpenseRecord,
      isOfWorkplace: true,
    },
    {
      key: 'customers',
      title: 'Customers',
      icon: 'account-group-outline',
      isFor: can('view_customers'),
      page: APP_ROUTES.orgCustomers,
      isOfWorkplace: true,
    },
    {
      key: 'expenses',
      title: 'Expenses',
      icon: 'cash-multiple',
      isFor: can('view_expenses'),
      page: APP_ROUTES.orgManagerExpenses,
      isOfWorkplace: true,
    },
    {
      key: 'tasks',
      title: 'My Tasks',
      icon: 'clipboard-text-outline',
      isFor: can('view_tasks'),
      page: APP_ROUTES.orgMyTasks,
    },
    {
      key: 'insights',
      title: 'View Insights',
      icon: 'chart-box-outline',
      isFor: maySeeInsights,
      page: insightsHref(),
      isOfWorkplace: true,
    },
    {
      key: 'ask-kelvaro',
      title: 'Ask Kelvaro',
      icon: 'robot-outline',
      isFor: maySeeInsights && can('use_ai_chat'),
      page: APP_ROUTES.orgManagerAi,
      isOfWorkplace: true,
    },
    { key: 'more', title: 'More', icon: 'dots-horizontal', isFor: true, page: APP_ROUTES.orgProfile },
  ];

  const actions = pages
    .filter(({ isFor }) => isFor)
    .map(
      ({ isFor: _isFor, page, isOfWorkplace, ...tile }): QuickAction => ({
        ...tile,
        onPress: () => (isOfWorkplace ? void openHere(page) : router.navigate(page)),
      }),
    );
  if (!can('view_products')) return actions;
  const scanning: QuickAction = {
    key: 'scan',
    title: 'Scan Product',
    icon: 'barcode-scan',
    onPress: scan,
    disabled: !storeId,
  };
  const place = actions.findIndex(({ key }) => !['sale', 'product', 'expense'].includes(key));
  return actions.toSpliced(place, 0, scanning);
}
