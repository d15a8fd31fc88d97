import { Redirect, useIsFocused, useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { queryKeys } from '@/core/cache/query-keys';
import { getAccessibleStores } from '@/core/permissions/roles';
import { usePermissions } from '@/core/permissions/use-permissions';
import { firstParam, routeId } from '@/core/requests/path-segment';
import { routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { useOnceTrue } from '@/core/use-once-true';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { InsteadOfData } from '@/pages/instead-of-data';
import { itemsOf } from '@/pages/list-items';
import { Page } from '@/pages/page';
import { type PageTab, TabbedPage, TabContent } from '@/pages/tabbed-page';
import { useRefresh } from '@/pages/use-refresh';
import { ProductsTab } from '@/products/store-products/products-tab';
import { useStoreMembers, useStoreProducts, useStoreProfile } from '../queries';
import { SettingsTab } from '../store-settings/settings-tab';
import { EmployeesTab } from './employees-tab';
import { OverviewTab } from './overview-tab';
import { StoreBanner } from './store-banner';

/** The current store. */
export const StoreIndexScreen = () => <StoreProfile />;

/** The current store, as a tab without a back button. */
export const StoreTabScreen = () => <StoreProfile isTab />;

export function StoreDetailsScreen() {
  const { id, tab } = useLocalSearchParams();
  return <StoreProfile id={routeId(id)} firstTab={firstParam(tab)} />;
}

/** The page of a store, by default of the current one. */
export function StoreProfile({ id, isTab = false, firstTab }: { id?: number; isTab?: boolean; firstTab?: string }) {
  const { user } = useLocalAuth();
  const { can } = usePermissions();
  const currentId = useSiteContext().storeId ?? 0;
  const storeId = id || currentId;
  const mayManage = can('manage_store', storeId);
  // Each sale makes these figures stale, so they are loaded only while the page shows.
  const isFocused = useIsFocused();
  const store = useStoreProfile(storeId, isFocused);
  const products = useStoreProducts(storeId, isFocused && can('view_products', storeId));
  const members = useStoreMembers(storeId, isFocused);
  const refresh = useRefresh(queryKeys.store.detail(storeId));
  // The list measures its header at its first render, which fails in a browser while another page covers it.
  const hasShown = useOnceTrue(store.data && isFocused);

  if (user && !storeId) return <Redirect href="/+not-found" />;

  const frame = { header: { noBack: isTab }, refresh };
  const instead = <InsteadOfData query={store} missing="This store could not be found." failed="Store unavailable" />;
  // While the next store loads after a switch, its name comes from the user's record, so that the open tab stays open.
  const shownStore = hasShown && (store.data ?? getAccessibleStores(user).find((one) => one.id === storeId));
  if (!shownStore) {
    return (
      <Page {...frame} title="Store">
        {instead}
      </Page>
    );
  }
  const productList = itemsOf(products.data);
  const hasAllProducts = products.data !== undefined && !products.hasNextPage;
  const tabs: (PageTab | false)[] = [
    {
      label: 'overview',
      content: store.data ? (
        <OverviewTab
          store={store.data}
          totalMembers={members.data?.length}
          products={hasAllProducts ? productList : undefined}
        />
      ) : (
        <TabContent>{instead}</TabContent>
      ),
    },
    mayManage && {
      label: 'products',
      count: productList.length,
      content: <ProductsTab key={storeId} storeId={storeId} />,
      footer: <ProductButtons storeId={storeId} />,
    },
    mayManage && {
      label: 'employees',
      count: members.data?.length,
      content: <EmployeesTab key={storeId} storeId={storeId} />,
    },
    mayManage && {
      label: 'settings',
      content: <SettingsTab key={storeId} storeId={storeId} />,
    },
  ];
  return (
    <TabbedPage
      {...frame}
      title={shownStore.name}
      top={<StoreBanner storeId={storeId} banner={shownStore.banner ?? null} />}
      tabs={tabs}
      firstTab={firstTab}
    />
  );
}

function ProductButtons({ storeId }: { storeId: number }) {
  return (
    <PageFooter>
      <View style={styles.buttons}>
        <AppButton
          mode="outlined"
          icon="archive-outline"
          onPress={() => goTo(routeHref('/org/manager/product/archives', { storeId }))}
        >
          Archives
        </AppButton>
        <View style={styles.fill}>
          <AppButton mode="contained" icon="plus" onPress={() => goTo(workspaceRoutes.productForm({ storeId }))}>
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
