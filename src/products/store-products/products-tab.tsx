import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useAppSettings } from '@/core/display-settings';
import { usePermissions } from '@/core/permissions/use-permissions';
import { EmptyState } from '@/design/states/empty-state';
import { InsteadOfData } from '@/pages/instead-of-data';
import { itemsOf, searchFor, searchTextOf } from '@/pages/list-items';
import { More } from '@/pages/list-page';
import { TabContent } from '@/pages/tabbed-page';
import { useStoreProducts } from '@/stores/queries';
import { LowStockAlert } from './low-stock-alert';
import { ProductSearch } from './product-search';
import { StoreProductItem } from './store-product-item';
import { useProductActions } from './use-product-actions';

export function ProductsTab({ storeId }: { storeId: number }) {
  const products = useStoreProducts(storeId, useIsFocused());
  const { formatAmount } = useAppSettings();
  const actions = useProductActions(storeId);
  const [search, setSearch] = useState('');
  const all = itemsOf(products.data);
  const texts = all.map(({ title }) => searchTextOf([title]));

  return (
    <TabContent
      rows={searchFor(all, texts, search)}
      row={(product) => <StoreProductItem {...{ product, storeId, actions, formatAmount }} />}
      // Further pages load by themselves: while they do, a spinner stands in place of "Load more".
      end={<More list={{ ...products, isFetchingNextPage: !products.isFetchNextPageError }} />}
      isSearching={search !== ''}
    >
      <LowStockAlert storeId={storeId} />
      <ProductSearch storeId={storeId} search={search} onSearch={setSearch} />
      {products.data === undefined ? (
        <InsteadOfData query={products} />
      ) : all.length === 0 ? (
        <NoProducts storeId={storeId} />
      ) : null}
    </TabContent>
  );
}

function NoProducts({ storeId }: { storeId: number }) {
  const { can } = usePermissions();
  return can('create_products', storeId) ? (
    <EmptyState title="No products yet" description="Get started by adding your first product." />
  ) : (
    <EmptyState title="No products have been added yet." description="" />
  );
}
