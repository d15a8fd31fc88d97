import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { usePermissions } from '@/core/permissions/use-permissions';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { Glyph } from '@/design/glyph';
import { MenuDivider, MenuItem } from '@/design/menu-item';
import { DropdownMenu } from '@/design/popup-menu';
import { useTheme } from '@/design/theme/use-theme';
import { Touchable } from '@/design/touchable';
import type { ProductListItem } from '@/records/product';
import type { ProductActions } from './use-product-actions';

interface ProductMenuProps {
  product: ProductListItem;
  storeId: number;
  actions: ProductActions;
}

/** The menu of a product's row. It is built when it opens, since a list may have thousands of rows. */
export function ProductMenu(props: ProductMenuProps) {
  const [isOpen, setIsOpen] = useState(false);
  return isOpen ? (
    <OpenMenu {...props} onClose={() => setIsOpen(false)} />
  ) : (
    <MenuButton title={props.product.title} onPress={() => setIsOpen(true)} />
  );
}

/** Faster to draw than the kit's `IconButton`, which matters in a list of thousands. */
function MenuButton({ title, onPress }: { title: string; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable aria-label={`Actions for ${title}`} onPress={onPress} style={styles.button}>
      <Glyph name="dots-vertical" size={24} color={colors.onSurfaceVariant} />
    </Touchable>
  );
}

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
        <MenuItem
          title="Duplicate product"
          icon="content-copy"
          onPress={() => void actions.duplicateProduct(product)}
        />
      ) : null}
      {mayDelete ? <MenuDivider /> : null}
      {mayDelete ? (
        <MenuItem title="Archive product" icon="archive-outline" onPress={() => void actions.archiveProduct(product)} />
      ) : null}
      {mayDelete && can_delete ? (
        <MenuItem title="Delete product" icon="delete-outline" onPress={() => void actions.deleteProduct(product)} />
      ) : null}
    </DropdownMenu>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
