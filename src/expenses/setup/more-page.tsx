import type { PermissionKey } from '@/core/permissions/permission-codes';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES, type AppPage, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { NavCard } from '@/design/cards/nav-card';
import { AppScrollScreen } from '@/design/page/screen';
import type { GlyphName } from '@/design/pictures/glyph';
import { SectionTitle } from '@/design/texts/section-title';
import { Page } from '@/pages/page';

type Entry = { icon: GlyphName; title: string; description: string; route: AppPage; right: PermissionKey };

const entries: Entry[] = [
  {
    icon: 'shape-outline',
    title: 'Categories',
    description: 'System and custom expense categories',
    route: APP_ROUTES.orgManagerExpenseCategories,
    right: 'view_expenses',
  },
  {
    icon: 'account-group-outline',
    title: 'Vendors',
    description: 'Manage expense vendors and contacts',
    route: APP_ROUTES.orgManagerExpenseVendors,
    right: 'view_expenses',
  },
  {
    icon: 'chart-bar',
    title: 'Budgets',
    description: 'Track budget usage per category',
    route: APP_ROUTES.orgManagerExpenseBudgets,
    right: 'view_expense_budgets',
  },
  {
    icon: 'calendar-clock',
    title: 'Recurring',
    description: 'Maintain recurring expense templates',
    route: APP_ROUTES.orgManagerExpenseRecurring,
    right: 'view_expenses',
  },
];

export function ExpenseMorePage() {
  const { can } = usePermissions();
  return (
    <Page
      title="More"
      header={{ hideCart: true }}
      blocked={!can('view_expenses') && 'You do not have permission to view expenses.'}
    >
      <AppScrollScreen>
        <SectionTitle title="Expense tools" subtitle="Manage supporting records used across expenses." />
        {entries
          .filter(({ right }) => can(right))
          .map(({ route, right: _, ...card }) => (
            <NavCard key={route} {...card} onPress={() => goTo(routeHref(route))} />
          ))}
      </AppScrollScreen>
    </Page>
  );
}
