import { InsteadOfData } from '@/pages/instead-of-data';
import { Page, refreshOf } from '@/pages/page';
import { useStoreProduct } from '../queries';
import { useProductRoute } from '../use-product-route';
import { ProductForm } from './product-form';

export function ProductFormPage() {
  const { storeId, productId } = useProductRoute();
  const product = useStoreProduct(storeId, productId);
  const refresh = productId ? refreshOf([product]) : undefined;
  if (productId && !product.data) {
    return (
      <Page title="Edit product" refresh={refresh}>
        <InsteadOfData query={product} failed="Failed to load product. Refresh page to try again." />
      </Page>
    );
  }
  // One form before and after the creation keeps its scroll position.
  return <ProductForm storeId={storeId} product={product.data} refresh={refresh} />;
}
