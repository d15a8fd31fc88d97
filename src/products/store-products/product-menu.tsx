import { useRouter } from 'expo-router';
import { useState } from 'react';
import { usePermissions } from '@/core/permissions/use-permissions';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { DropdownMenu, MenuDivider, MenuItem } from '@/design/dropdown-menu';
import { IconButton } from '@/design/icon-button';
import type { ProductListItem } from '@/records/product';
import type { ProductActions } from './use-product-actions';

interface ProductMenuProps {
  product: ProductListItem;
  storeId: number;
  actions: ProductActions;
}

/** The button at the end of a product's row. Its menu is built when it opens: a long list has many of them. */
export function ProductMenu(props: ProductMenuProps) {
  const [isOpen, setIsOpen] = useState(false);
  return isOpen ? (
    <OpenMenu {...props} onClose={() => setIsOpen(false)} />
  ) : (
    <MenuButton title={props.product.title} onPress={() => setIsOpen(true)} />
  );
}

const MenuButton = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <IconButton icon="dots-vertical" size={24} accessibilityLabel={`Actions for ${title}`} onPress={onPress} />
);

function OpenMenu({ product, storeId, actions, onClose }: ProductMenuProps & { onClose: () => void }) {
  const router = useRouter();
  const { can } = usePermissions();
  const { id, title, can_delete } = product;
  const mayDelete = can('delete_products', storeId);
  return (
    <DropdownMenu
      visible
      minWidth={220}
      onDismiss={onClose}
      align="right"
      anchor={<MenuButton title={title} onPress={onClose} />}
    >
      {can('update_products', storeId) ? (
        <MenuItem
          title="Edit product"
          icon="content-save-edit-outline"
          onPress={() => router.navigate(workspaceRoutes.productForm({ storeId, productId: id }))}
        />
      ) : null}
      {can('create_products', storeId) ? (
        <MenuItem title="Duplicate product" icon="content-copy" onPress={() => void actions.duplicateProduct(id)} />
      ) : null}
      {mayDelete ? <MenuDivider /> : null}
      {mayDelete ? (
        <MenuItem title="Archive product" icon="archive-outline" onPress={() => void actions.archiveProduct(id)} />
      ) : null}
      {mayDelete && can_delete ? (
        <MenuItem title="Delete product" icon="delete-outline" onPress={() => void actions.deleteProduct(id)} />
      ) : null}
    </DropdownMenu>
  );
}
