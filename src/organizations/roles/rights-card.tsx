import { StyleSheet } from 'react-native';
import { CheckRow } from '@/design/check-box';
import { AppSectionHeader } from '@/design/section-header';
import { AppSurface } from '@/design/surface';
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

interface RightsCardProps {
  group: PermissionCatalogGroup;
  held: readonly string[];
  isLocked: boolean;
  onChange: (key: string, isWanted: boolean) => void;
}

/** What a role may do in one part of the business. */
export const RightsCard = ({ group: { module, permissions }, held, isLocked, onChange }: RightsCardProps) => (
  <AppSurface>
    <AppSectionHeader title={MODULE_LABELS[module] ?? module} style={styles.title} />
    {permissions.map(({ key, description }) => (
      <CheckRow
        key={key}
        label={description}
        detail={key}
        checked={held.includes(key)}
        disabled={isLocked}
        onChange={(isWanted) => onChange(key, isWanted)}
      />
    ))}
  </AppSurface>
);

const styles = StyleSheet.create({ title: { marginBottom: 8 } });
