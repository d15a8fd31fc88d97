import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSiteContext } from '@/core/session/site-context';
import { AppSurface } from '@/design/cards/surface';
import { SurfaceCard } from '@/design/cards/surface-card';
import { SectionTitle } from '@/design/texts/section-title';
import { StatusChip } from '@/design/texts/status-chip';
import { useTheme } from '@/design/theme/use-theme';
import { ListPage } from '@/pages/list-page';
import type { SupplierCatalogItem } from '@/records/supplier';
import { useOwnCatalog } from '../queries';
import { catalogItemTerms } from '../supplier-kit';
import { PublishForm } from './publish-form';

/** The organization's wholesale catalog, and the form that adds to it. */
export function SupplierCatalogManagePage() {
  const { orgId, storeId } = useSiteContext();
  const catalog = useOwnCatalog(orgId ?? 0);
  return (
    <ListPage
      title="Supplier catalog"
      header={{ hideCart: true }}
      list={catalog}
      intro={
        <>
          <AppSurface gap={16}>
            <SectionTitle title="Publish a product" />
            {storeId ? (
              <PublishForm key={storeId} orgId={orgId ?? 0} storeId={storeId} published={catalog.data} />
            ) : (
              <Text variant="bodyMedium">Select a store to publish from your inventory.</Text>
            )}
          </AppSurface>
          <SectionTitle title="Published items" />
        </>
      }
      search={{
        placeholder: 'Search published items',
        in: ({ product_title, variant_label }) => [product_title, variant_label],
        inIntro: true,
      }}
      row={(item) => <PublishedItem {...item} />}
      empty={{ title: 'No catalog items yet. Publish a product above.', description: '' }}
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
        {catalogItemTerms(item)}
      </Text>
    </SurfaceCard>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, minWidth: 0 },
});
