import { useIsFocused } from 'expo-router';
import { Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useSiteContext } from '@/core/session/site-context';
import { SurfaceCard } from '@/design/cards/surface-card';
import { SectionTitle } from '@/design/texts/section-title';
import { useTheme } from '@/design/theme/use-theme';
import { ListInput, type ListInputRow } from '@/forms/list-input';
import { useSettingChanges } from '@/forms/use-setting-changes';
import { useOrganizationSettings, useOrganizationSettingsSave } from '@/organizations/queries';
import { DataPage } from '@/pages/data-page';
import type { OrganizationSettings } from '@/records/organization';

type ExpensePolicy = Pick<OrganizationSettings, 'require_expense_approval' | 'auto_record_inventory_expenses'>;

const switches: (ListInputRow & { name: keyof ExpensePolicy })[] = [
  {
    name: 'require_expense_approval',
    title: 'Require expense approval',
    helperText: 'New expenses stay pending until an owner, partner, or admin approves them.',
    leftIcon: 'checkmark-done-outline',
  },
  {
    name: 'auto_record_inventory_expenses',
    title: 'Auto-record inventory purchases',
    helperText: 'Create an expense automatically when purchase-order stock is received.',
    leftIcon: 'cube-outline',
  },
];

/** The organization's two rules for expenses. */
export function ExpenseSettingsPage() {
  const { colors } = useTheme();
  const { orgId } = useSiteContext();
  const { can } = usePermissions();
  const mayView = can('view_expenses');
  const mayChange = can('manage_org');
  // A tab stays mounted: this reloads the settings whenever it opens.
  const isFocused = useIsFocused();
  const settings = useOrganizationSettings(orgId, mayView && isFocused);
  const { showSnackbar } = useAlertOperations();
  const { mutateAsync } = useOrganizationSettingsSave(orgId);
  const { saving, change } = useSettingChanges<ExpensePolicy>({
    send: mutateAsync,
    onSaved: () => showSnackbar({ title: 'Updated', message: 'Expense preference saved.', variant: 'success' }),
    onFailed: (error) => reportFailure(error, 'Could not update expense preference.', 'Update failed', true),
  });

  return (
    <DataPage
      title="Settings"
      header={{ hideCart: true }}
      query={settings}
      blocked={!mayView && 'You do not have permission to view expense settings.'}
    >
      {({ require_expense_approval = false, auto_record_inventory_expenses = false }) => (
        <>
          <SectionTitle
            title="Expense preferences"
            subtitle="Control how expenses are created and reviewed in this organization."
          />
          <SurfaceCard>
            <ListInput
              label="Policies"
              data={{ require_expense_approval, auto_record_inventory_expenses }}
              items={switches.map((row) => ({ ...row, disabled: !mayChange }))}
              itemLoading={saving}
              onChange={(name, value) => change({ [name]: value })}
            />
          </SurfaceCard>
          {mayChange ? null : (
            <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
              You can view these preferences. Organization managers can change them.
            </Text>
          )}
        </>
      )}
    </DataPage>
  );
}
