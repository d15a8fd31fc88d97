import { StyleSheet } from 'react-native';
import { CheckRow } from '@/design/buttons/check-box';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import type { PermissionCatalogGroup } from '@/records/organization';

const MODULE_LABELS: Record<string, string> = {
  organization: 'Organization',
  'organization.members': 'Members',
  'organization.role': 'Roles',
  store: 'Store',
  product: 'Product',
  sale: 'Sales',
  inventory: 'Inventory',
  customer: 'Customers',
  supplier: 'Suppliers',
  purchase_order: 'Purchase orders',
  expense: 'Expenses',
  task: 'Tasks',
  ai: 'Assistant',
  insights: 'Insights',
};

interface PermissionsCardProps {
  group: PermissionCatalogGroup;
  granted: readonly string[];
  disabled: boolean;
  /** Missing for users who may not change roles. */
  onToggle?: (key: string) => void;
}

/** The permissions of a role in one part of the app, such as sales. */
export function PermissionsCard({ group: { module, permissions }, granted, disabled, onToggle }: PermissionsCardProps) {
  const { colors } = useTheme();
  return (
    <AppSurface gap={onToggle ? 0 : 8}>
      <AppSectionHeader title={MODULE_LABELS[module] ?? module} style={styles.title} />
      {permissions.map(({ key, description }) => {
        const isGranted = granted.includes(key);
        return onToggle ? (
          <CheckRow
            key={key}
            label={description}
            detail={key}
            checked={isGranted}
            disabled={disabled}
            onChange={() => onToggle(key)}
          />
        ) : (
          <ValueRow
            key={key}
            label={description}
            value={isGranted ? 'Yes' : 'No'}
            color={isGranted ? undefined : colors.onSurfaceVariant}
          />
        );
      })}
    </AppSurface>
  );
}

const styles = StyleSheet.create({ title: { marginBottom: 8 } });
