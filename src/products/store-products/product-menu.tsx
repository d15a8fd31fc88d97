import { usePermissions } from '@/core/permissions/use-permissions';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSingleAction } from '@/core/use-single-action';
import { MenuDivider, MenuItem } from '@/design/menus/menu-item';
import { RowMenu } from '@/design/menus/row-menu';
import type { ProductListItem } from '@/records/product';
import type { ProductActions } from './use-product-actions';

interface ProductMenuProps {
  product: ProductListItem;
  storeId: number;
  actions: ProductActions;
}

export function ProductMenu({ product, storeId, actions }: ProductMenuProps) {
  const { can } = usePermissions();
  const { id, title, can_delete } = product;
  const mayDelete = can('delete_products', storeId);
  const [duplicate] = useSingleAction(() => actions.duplicateProduct(product));
  return (
    <RowMenu name={title} minWidth={220}>
      {can('update_products', storeId) ? (
        <MenuItem
          title="Edit product"
          icon="content-save-edit-outline"
          onPress={() => goTo(workspaceRoutes.productForm({ storeId, productId: id }))}
        />
      ) : null}
      {can('create_products', storeId) ? (
        <MenuItem title="Duplicate product" icon="content-copy" onPress={() => void duplicate()} />
      ) : null}
      {mayDelete ? <MenuDivider /> : null}
      {mayDelete ? (
        <MenuItem title="Archive product" icon="archive-outline" onPress={() => void actions.archiveProduct(product)} />
      ) : null}
      {mayDelete && can_delete ? (
        <MenuItem title="Delete product" icon="delete-outline" onPress={() => void actions.deleteProduct(product)} />
      ) : null}
    </RowMenu>
  );
}
