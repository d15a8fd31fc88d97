import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { counted } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSiteContext } from '@/core/session/site-context';
import { useBoolean } from '@/core/use-boolean';
import { useDebounce } from '@/core/use-debounce';
import { useOnceTrue } from '@/core/use-once-true';
import { IconButton } from '@/design/buttons/icon-button';
import { PressableSurface } from '@/design/cards/pressable-surface';
import { Amount } from '@/design/texts/amount';
import { useTheme } from '@/design/theme/use-theme';
import { AppliedFilter } from '@/pages/filter-sheet';
import { itemsOf } from '@/pages/list-items';
import { ListPage } from '@/pages/list-page';
import type { Expense } from '@/records/expense';
import { StoreNamed } from '@/stores/store-named';
import { ExpenseStatusChip } from '../expense-kit';
import { useExpenses } from '../queries';
import { useExpenseCategories, useExpenseVendors } from '../setup-queries';
import { describeFilter, ExpenseFilter, NO_FILTER, toFilters } from './expense-filter';

/** The expenses of the current store, month by month. */
export function ExpenseListPage() {
  const { orgId, storeId } = useSiteContext();
  const { can } = usePermissions();
  const mayView = can('view_expenses');
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState(NO_FILTER);
  // A tab stays mounted: this reloads the list whenever it opens.
  const isFocused = useIsFocused();
  const filterSheet = useBoolean();
  const isChoosing = useOnceTrue(filterSheet.value);
  const categories = useExpenseCategories(isChoosing);
  const vendors = useExpenseVendors(undefined, isChoosing);
  const expenses = useExpenses(
    orgId ?? 0,
    { search: useDebounce(search, 300), ...toFilters(filter), store_id: storeId },
    20,
    mayView && isFocused,
  );
  const count = itemsOf(expenses.data).length;
  const narrowedBy = describeFilter(filter, categories.data, vendors.data).filter(Boolean);

  return (
    <>
      <ListPage
        title="All Expenses"
        header={{ hideCart: true }}
        blocked={!mayView && 'You do not have permission to view expenses.'}
        list={expenses}
        row={(expense) => <ExpenseRow {...expense} />}
        day={({ expense_date }) => expense_date}
        isByMonth
        search={{
          placeholder: 'Search title, vendor, category',
          text: search,
          onChange: setSearch,
          isRounded: true,
          beside: <IconButton icon="filter-variant" accessibilityLabel="Filter" onPress={filterSheet.onTrue} />,
        }}
        intro={
          <View style={styles.intro}>
            <StoreNamed storeId={storeId ?? 0} />
            <AppliedFilter parts={narrowedBy} onClear={() => setFilter(NO_FILTER)} />
            {count ? <Text variant="bodySmall">{`${counted(count, 'record')} loaded`}</Text> : null}
          </View>
        }
        empty={{
          title: 'No expenses found for the selected filters.',
          description: '',
          action: can('create_expenses')
            ? { label: 'Record an expense', onPress: () => goTo(APP_ROUTES.orgManagerExpenseRecord) }
            : undefined,
        }}
      />
      <ExpenseFilter
        visible={filterSheet.value}
        onClose={filterSheet.onFalse}
        categories={categories}
        vendors={vendors}
        values={filter}
        onApply={setFilter}
      />
    </>
  );
}

function ExpenseRow({ id, title, amount, status, category_name, vendor_name, expense_date }: Expense) {
  const { colors } = useTheme();
  const { formatPrice } = useAppSettings();
  const quiet = { color: colors.onSurfaceVariant };
  return (
    <PressableSurface gap={4} onPress={() => goTo(workspaceRoutes.expense(id))}>
      <View style={styles.line}>
        <Text variant="titleMedium" numberOfLines={1} style={styles.fill}>
          {title}
        </Text>
        <ExpenseStatusChip status={status} />
      </View>
      <Text variant="bodySmall" style={quiet}>
        {`${category_name || 'No category'} · ${vendor_name || 'No vendor'}`}
      </Text>
      <View style={styles.line}>
        <Amount variant="titleMedium" style={styles.fill}>
          {formatPrice(amount || 0)}
        </Amount>
        <Text variant="bodySmall" style={quiet}>
          {expense_date}
        </Text>
      </View>
    </PressableSurface>
  );
}

const styles = StyleSheet.create({
  intro: { gap: 8 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  fill: { flex: 1, minWidth: 0 },
});
