import { useIsFocused } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { formatAddress } from '@/core/formats/address';
import { sumOf } from '@/core/formats/lists';
import { getCategoryLabel } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { MetricGrid } from '@/design/cards/metric-grid';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { Chip } from '@/design/texts/chip';
import { SectionTitle } from '@/design/texts/section-title';
import { ValueRow } from '@/design/texts/value-row';
import { labelIn } from '@/forms/select-options';
import { STORE_TYPE_OPTIONS } from '@/onboarding/draft/onboarding-draft';
import { useOrganizationSettings } from '@/organizations/queries';
import { ActivityList, SalesList } from '@/pages/recent-cards';
import { TabContent } from '@/pages/tabbed-page';
import type { ProductListItem } from '@/records/product';
import type { StoreProfile } from '@/records/store';
import { useStoreSettings } from '../queries';
import { StoreLinks } from './store-links';

interface OverviewTabProps {
  store: StoreProfile;
  /** Undefined while loading, like `products`. */
  totalMembers: number | undefined;
  products: ProductListItem[] | undefined;
}

/** The store's figures, details, latest sales and activities, as far as the user may see them. */
export function OverviewTab({ store, totalMembers, products }: OverviewTabProps) {
  const { id, organization, stats, recent_sales, recent_activities } = store;
  const { can } = usePermissions();
  const canViewSales = can('view_sales', id);
  const isFocused = useIsFocused();
  const isStoreTracked = useStoreSettings(id).data?.track_all_activities ?? true;
  const isOrgTracked = useOrganizationSettings(organization, isFocused).data?.track_activities ?? true;
  const units = products && sumOf(products, ({ units_available }) => units_available);
  const storeParams = { filter: 'store', store: id };

  return (
    <TabContent>
      <MetricGrid
        metrics={[
          { label: 'Members', value: totalMembers },
          { label: 'Products', value: products?.length },
          { label: 'Total units', value: units },
          canViewSales && { label: 'Sales today', value: stats.sales_today },
          canViewSales && { label: 'This month', value: stats.sales_month },
          canViewSales && { label: 'This year', value: stats.sales_year },
        ]}
      />
      {store.attendance_enabled && can('manage_store', id) ? (
        <AppSurface padding={{ horizontal: 16 }}>
          <ListRow
            icon="location-outline"
            title="Today's attendance"
            description="Who is clocked in at this store"
            onPress={() => goTo(workspaceRoutes.storeAttendance(id))}
            last
          />
        </AppSurface>
      ) : null}
      <StoreLinks storeId={id} />
      <AboutStore store={store} />
      {canViewSales ? (
        <SalesList sales={recent_sales} onViewAll={() => goTo(workspaceRoutes.sales(storeParams))} />
      ) : null}
      {isStoreTracked && isOrgTracked ? (
        <ActivityList activities={recent_activities} onViewAll={() => goTo(workspaceRoutes.activities(storeParams))} />
      ) : null}
    </TabContent>
  );
}

function AboutStore({ store: { about, type, address, phone1, phone2, categories } }: { store: StoreProfile }) {
  return (
    <>
      <AppSurface gap={12}>
        <SectionTitle isPlain title="About Store" icon="storefront" />
        {about ? <Text variant="bodyMedium">{about}</Text> : null}
        <ValueRow label="Store type" value={labelIn(STORE_TYPE_OPTIONS, type) ?? '–'} />
        <ValueRow label="Store location" value={formatAddress(address)} />
        <ValueRow label="Store contact" value={[phone1, phone2].filter(Boolean).join(' / ') || '–'} />
      </AppSurface>
      <AppSurface gap={12}>
        <SectionTitle isPlain title="Store Offers" icon="offer" />
        <View style={styles.chips}>
          {categories.map((category) => (
            <Chip key={category}>{getCategoryLabel(category)}</Chip>
          ))}
        </View>
      </AppSurface>
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
