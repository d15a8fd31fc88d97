import { useState } from 'react';
import { useAppSettings } from '@/core/display-settings';
import { counted } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSiteContext } from '@/core/session/site-context';
import { useBoolean } from '@/core/use-boolean';
import { Fab } from '@/design/buttons/fab';
import { ChoiceChips } from '@/forms/choice-chips';
import { ListPage } from '@/pages/list-page';
import { readVariantOnSale } from '@/products/read-product';
import { ScannerDialog } from '@/products/scanner/scanner-dialog';
import type { VariantOnSale } from '@/records/variant';
import { StoreNamed } from '@/stores/store-named';
import { useCart } from '../carts/use-cart';
import { stockFigures } from '../stock-allocation';
import { useVariantLookup } from '../use-variant-lookup';
import { OpenCarts } from './open-carts';
import { ProductCard, type ViewMode } from './product-card';
import { ScanSearchResultDialog } from './scan-search-result-dialog';
import { STOCK_FILTERS, type StockFilter } from './stock-filter';
import { useOpenVariant } from './use-open-variant';
import { useTillList } from './use-till-list';
import { VariantSearch } from './variant-search';

/** The till: the seller finds a variant by scrolling, typing or scanning. */
export function Store() {
  const { can } = usePermissions();
  const { formatAmount } = useAppSettings();
  const { storeId: currentId, currentStore } = useSiteContext();
  const storeId = currentId ?? 0;
  const { cartItemsCount } = useCart();
  const [viewMode, setViewMode] = useState<ViewMode>('view-list');
  const [filter, setFilter] = useState<StockFilter>('all');
  const list = useTillList(storeId, filter);
  const open = useOpenVariant();

  const scanner = useBoolean();
  const result = useBoolean();
  const [found, setFound] = useState<VariantOnSale>();
  const lookup = useVariantLookup({
    read: readVariantOnSale,
    onFound: (variant) => {
      setFound(variant);
      scanner.onFalse();
      result.onTrue();
    },
  });

  const choose = (value: StockFilter) => {
    setFilter(value);
    // A page that failed to load is tried again.
    if (list.isFetchNextPageError) void list.fetchNextPage();
  };
  const openCarts = () => goTo(APP_ROUTES.orgCart);
  const addProduct = () => goTo(workspaceRoutes.productForm({ storeId }));
  const isGrid = viewMode === 'view-grid';

  return (
    <>
      <ListPage
        title="POS"
        header={{
          noBack: true,
          hideActions: true,
          actions: [
            {
              icon: viewMode,
              label: isGrid ? 'Show as list' : 'Show as grid',
              onPress: () => setViewMode(isGrid ? 'view-list' : 'view-grid'),
            },
            {
              icon: 'cart-outline',
              label: cartItemsCount ? `Cart, ${counted(cartItemsCount, 'item')}` : 'Cart',
              badge: cartItemsCount,
              onPress: openCarts,
            },
          ],
        }}
        list={list}
        columns={isGrid ? 2 : 1}
        isDivided={!isGrid}
        row={(variant) => (
          <ProductCard
            product={variant}
            price={formatAmount(stockFigures(variant, currentStore?.settings).unitPrice)}
            viewMode={viewMode}
            onPress={() => open(variant.id)}
          />
        )}
        footer={<OpenCarts onPress={openCarts} />}
        filters={<VariantSearch storeId={storeId} />}
        intro={
          <>
            <StoreNamed storeId={storeId} />
            <ChoiceChips inOneRow options={STOCK_FILTERS} value={filter} onChange={choose} />
          </>
        }
        over={<Fab icon="barcode-scan" accessibilityLabel="Scan a barcode" onPress={scanner.onTrue} />}
        empty={
          filter === 'all'
            ? {
                title: 'No products to sell',
                description: 'Add your first product to start tracking sales and inventory performance!',
                icon: 'package-variant',
                action: can('create_products') ? { label: 'Add Product', onPress: addProduct } : undefined,
              }
            : { title: 'No products match your selected filter' }
        }
      />
      <ScannerDialog dialog={scanner} {...lookup} />
      {found ? <ScanSearchResultDialog variant={found} dialog={result} /> : null}
    </>
  );
}
