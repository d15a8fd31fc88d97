import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { MenuItem } from '@/design/menus/menu-item';
import { RowMenu } from '@/design/menus/row-menu';
import { Glyph } from '@/design/pictures/glyph';
import { LoadingStatus } from '@/design/states/loading-indicator';
import { useTheme } from '@/design/theme/use-theme';
import { useInventory } from '@/pos/use-inventory';
import type { Variant } from '@/records/variant';
import { useVariantActions } from './use-variant-actions';

type VariantRowProps = { variant: Variant; productId: number; storeId: number };

/** A variant on the page of its product. */
export function VariantRow({ variant, productId, storeId }: VariantRowProps) {
  const { colors } = useTheme();
  const { availableQty } = useInventory(variant);
  const actions = useVariantActions(variant.id, productId, {
    archive: {
      ask: {
        title: 'Archive variant',
        message: 'This moves the variant to Archives. You can restore it later.',
        confirmLabel: 'Archive',
        destructive: true,
      },
    },
    remove: {
      ask: {
        title: 'Delete variant',
        message: 'This permanently deletes the variant because it has no business history.',
        confirmLabel: 'Delete',
        destructive: true,
      },
    },
  });
  const name = variant.short_title || variant.title || variant.label;

  return (
    <AppSurface padding={0}>
      <View style={styles.row}>
        <Touchable
          onPress={() => goTo(workspaceRoutes.variant(variant.id, storeId))}
          style={[styles.fill, styles.content]}
        >
          <Glyph name="package-variant" size={22} color={colors.onSurfaceVariant} />
          <View style={styles.fill}>
            <Text variant="titleSmall">{name}</Text>
            <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>{`In Stock: ${availableQty}`}</Text>
          </View>
        </Touchable>
        <Menu name={name} canDelete={variant.can_delete} storeId={storeId} {...actions} />
      </View>
      <Progress {...actions} />
    </AppSurface>
  );
}

type Actions = ReturnType<typeof useVariantActions>;

type MenuProps = Pick<Actions, 'duplicateVariant' | 'archiveVariant' | 'deleteVariant'> & {
  name: string;
  canDelete: boolean;
  storeId: number;
};

function Menu({ name, canDelete, storeId, duplicateVariant, archiveVariant, deleteVariant }: MenuProps) {
  const { can } = usePermissions();
  const mayDelete = can('delete_products', storeId);
  const items = [
    can('create_products', storeId) && (
      <MenuItem key="copy" title="Duplicate variant" icon="content-copy" onPress={() => void duplicateVariant()} />
    ),
    mayDelete && (
      <MenuItem key="archive" title="Archive variant" icon="archive-outline" onPress={() => void archiveVariant()} />
    ),
    mayDelete && canDelete && (
      <MenuItem key="delete" title="Delete variant" icon="delete-outline" onPress={() => void deleteVariant()} />
    ),
  ].filter(Boolean);

  return (
    <RowMenu name={name} minWidth={220}>
      {items.length ? items : <MenuItem disabled title="Your role has no actions here" />}
    </RowMenu>
  );
}

function Progress({ isCopying, isArchiving, isDeleting, isDeleted }: Actions) {
  if (isDeleted) return <LoadingStatus status="success" message="Deleted" />;
  if (isDeleting) return <LoadingStatus message="Deleting..." />;
  if (isArchiving) return <LoadingStatus message="Archiving..." />;
  return isCopying ? <LoadingStatus message="Duplicating..." /> : null;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: 4 },
  fill: { flex: 1, minWidth: 0 },
  content: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
});
