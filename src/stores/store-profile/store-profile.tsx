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
import { InsteadOfData } from '@/pages/instead-of-data';
import { itemsOf } from '@/pages/list-items';
import { Page, refreshOf } from '@/pages/page';
import { type PageTab, TabbedPage } from '@/pages/tabbed-page';
import { useLowStockVariants } from '@/products/queries';
import { ProductsTab } from '@/products/store-products/products-tab';
import { useStoreProducts, useStoreProfile } from '../queries';
import { StoreBanner } from './store-banner';

/** The store in which the user works. */
export const StoreIndexScreen = () => <StoreProfile />;

/** The same as a tab of the workspace, which has nothing to go back to. */
export const StoreTabScreen = () => <StoreProfile isTab />;

export const StoreDetailsScreen = () => <StoreProfile id={routeId(useLocalSearchParams().id)} />;

/** One store, whole: without an id the one in which the user works. */
export function StoreProfile({ id, isTab = false }: { id?: number; isTab?: boolean }) {
  const { user } = useLocalAuth();
  const { can } = usePermissions();
  const currentId = useSiteContext().storeId ?? 0;
  const storeId = id || currentId;
  const mayManage = can('manage_store', storeId);
  // A list of thousands is not loaded anew for nobody to see.
  const isFocused = useIsFocused();
  const store = useStoreProfile(storeId);
  const products = useStoreProducts(storeId, mayManage && isFocused);
  const lowStock = useLowStockVariants(storeId, mayManage && isFocused);

  if (user && !storeId) return <Redirect href="/+not-found" />;

  const frame = { header: { noBack: isTab }, refresh: refreshOf([store, products, lowStock]) };
  if (!store.data) {
    return (
      <Page {...frame} title="Store">
        <InsteadOfData query={store} missing="This store could not be found." failed="Store unavailable" />
      </Page>
    );
  }
  const tabs: (PageTab | false)[] = [
    mayManage && {
      label: 'products',
      count: itemsOf(products.data).length,
      content: <ProductsTab storeId={storeId} products={products} />,
      footer: <ProductButtons storeId={storeId} />,
    },
  ];
  return (
    <TabbedPage
      key={storeId}
      {...frame}
      title={store.data.name}
      top={<StoreBanner storeId={storeId} banner={store.data.banner} />}
      tabs={tabs}
    />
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
