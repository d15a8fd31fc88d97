import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { ListPage } from '@/pages/list-page';
import { WhenLoaded } from '@/pages/when-loaded';
import { useStoreProductDetails } from '../queries';
import { useProductRoute } from '../use-product-route';
import { ProductActions } from './product-actions';
import { ProductFacts } from './product-facts';
import { VariantRow } from './variant-row';

export function ProductDetailsPage() {
  const { storeId, productId } = useProductRoute();
  const details = useStoreProductDetails(storeId, productId);
  const { error, isFetching, refetch } = details;

  return (
    <WhenLoaded title="Product" query={details} missing="Failed to load product." failed="Failed to load product.">
      {(product) => (
        <ListPage
          title={product.title}
          list={{ data: product.variants, error, isFetching, refetch }}
          intro={
            <ProductFacts product={product} storeId={storeId}>
              <ProductActions product={product} productId={productId} storeId={storeId} />
            </ProductFacts>
          }
          row={(variant) => <VariantRow key={variant.id} variant={variant} productId={productId} storeId={storeId} />}
          empty={{
            icon: 'cube-scan',
            title: 'No variants yet',
            description: 'Add your first variant to start tracking inventory performance!',
            action: {
              label: 'Add Variant',
              onPress: () => goTo(workspaceRoutes.productVariants({ storeId, productId })),
            },
          }}
        />
      )}
    </WhenLoaded>
  );
}
