import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useSiteContext } from '@/core/workspace/site-context';
import { StatusChip, SurfaceCard } from '@/design/area-kit';
import { SectionTitle } from '@/design/page-header';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { ListPage } from '@/pages/list-page';
import type { SupplierCatalogItem } from '@/records/supplier';
import { useOwnCatalog } from '../queries';
import { termsOf, textsOf } from './catalog-terms';
import { PublishForm } from './publish-form';

/** What the organization offers wholesale, and the form that adds to it. */
export function SupplierCatalogManagePage() {
  const { orgId, storeId } = useSiteContext();
  const { can } = usePermissions();
  const mayView = can('view_suppliers');
  const catalog = useOwnCatalog(orgId ?? 0, mayView);
  return (
    <ListPage
      title="Supplier catalog"
      header={{ hideCart: true }}
      list={catalog}
      intro={
        <>
          {can('manage_supplier') ? (
            <AppSurface gap={16}>
              <SectionTitle title="Publish a product" />
              {storeId ? (
                <PublishForm key={storeId} orgId={orgId ?? 0} storeId={storeId} />
              ) : (
                <Text variant="bodyMedium">Select a store to publish from your inventory.</Text>
              )}
            </AppSurface>
          ) : null}
          <SectionTitle title="Published items" />
        </>
      }
      search={{ placeholder: 'Search published items', in: textsOf, inIntro: true }}
      row={(item) => <PublishedItem {...item} />}
      blocked={!mayView && 'You do not have permission to view suppliers.'}
      empty={{
        title: can('manage_supplier') ? 'No catalog items yet. Publish a product above.' : 'No catalog items yet.',
        description: '',
      }}
    />
  );
}

const COLORS = { accepted: 'successContainer', pending: 'secondaryContainer' } as const;

function PublishedItem(item: SupplierCatalogItem) {
  const { colors } = useTheme();
  return (
    <SurfaceCard>
      <View style={styles.head}>
        <Text variant="titleMedium" style={styles.title}>
          {item.product_title}
        </Text>
        <StatusChip status={item.is_published ? 'accepted' : 'pending'} map={COLORS} />
      </View>
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        {termsOf(item)}
      </Text>
    </SurfaceCard>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, minWidth: 0 },
});
