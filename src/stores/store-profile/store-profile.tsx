import { Redirect, useIsFocused, useLocalSearchParams, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { usePermissions } from '@/core/permissions/use-permissions';
import { routeId } from '@/core/requests/path-segment';
import { routeHref } from '@/core/routes/app-routes';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/workspace/site-context';
import { AppButton } from '@/design/button';
import { PageFooter } from '@/design/page-footer';
import { itemsOf } from '@/pages/list-items';
import { refreshOf } from '@/pages/page';
import { type PageTab, TabbedPage } from '@/pages/tabbed-page';
import { WhenLoaded } from '@/pages/when-loaded';
import { ProductsTab } from '@/products/store-products/products-tab';
import { useStoreProducts, useStoreProfile } from '../queries';
import { StoreBanner } from './store-banner';

/** The store in which the user works. */
export const StoreIndexScreen = () => <StoreProfile />;

export const StoreDetailsScreen = () => <StoreProfile id={routeId(useLocalSearchParams().id)} />;

/** One store, whole: without an id the one in which the user works. */
export function StoreProfile({ id }: { id?: number }) {
  const { user } = useLocalAuth();
  const { can } = usePermissions();
  const currentId = useSiteContext().storeId ?? 0;
  const storeId = id || currentId;
  const store = useStoreProfile(storeId);
  const mayManage = can('manage_store', storeId);
  // A list of thousands is not loaded anew for nobody to see.
  const isFocused = useIsFocused();
  const products = useStoreProducts(storeId, mayManage && isFocused);

  if (user && !storeId) return <Redirect href="/+not-found" />;

  const tabs: PageTab[] = [];
  if (mayManage) {
    tabs.push({
      label: 'products',
      count: itemsOf(products.data).length,
      content: <ProductsTab storeId={storeId} products={products} />,
      footer: <ProductButtons storeId={storeId} />,
    });
  }
  return (
    <WhenLoaded title="Store" query={store} failed="Store unavailable">
      {({ name, banner }) => (
        <TabbedPage
          title={name}
          top={<StoreBanner storeId={storeId} banner={banner} />}
          tabs={tabs}
          refresh={refreshOf([store, products])}
        />
      )}
    </WhenLoaded>
  );
}

function ProductButtons({ storeId }: { storeId: number }) {
  const router = useRouter();
  return (
    <PageFooter>
      <View style={styles.buttons}>
        <AppButton
          mode="outlined"
          icon="archive-outline"
          onPress={() => router.navigate(routeHref('/org/manager/product/archives', { storeId }))}
        >
          Archives
        </AppButton>
        <View style={styles.fill}>
          <AppButton
            mode="contained"
            icon="plus"
            onPress={() => router.navigate(workspaceRoutes.productForm({ storeId }))}
          >
            Add new product
          </AppButton>
        </View>
      </View>
    </PageFooter>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 12 },
  fill: { flex: 1 },
});
