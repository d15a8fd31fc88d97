import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { getCityLabel } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSiteContext } from '@/core/session/site-context';
import { useBoolean } from '@/core/use-boolean';
import { useSingleAction } from '@/core/use-single-action';
import { ListRow } from '@/design/lists/list-row';
import { MenuDivider, MenuItem } from '@/design/menus/menu-item';
import { RowMenu } from '@/design/menus/row-menu';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Chip2 } from '@/design/texts/chip';
import { NamedConfirmation } from '@/forms/named-confirmation';
import type { ListedStore } from '@/records/store';
import { useWorkInStore } from '@/stores/use-work-in-store';
import { useStoreDeletion } from './use-store-deletion';

type StoreRowProps = { store: ListedStore; isOnly: boolean; isLast: boolean };

/** One store with its menu. */
export function StoreRow({ store, isOnly, isLast }: StoreRowProps) {
  const { can } = usePermissions();
  const { showSnackbar } = useAlertOperations();
  const { id, name, address, banner } = store;
  const isCurrent = useSiteContext().storeId === id;
  const askToSwitch = useWorkInStore(id, name);
  const deletion = useBoolean();
  const [remove, isDeleting] = useStoreDeletion(id, deletion.onFalse);
  const mayManage = can('manage_store', id);
  const mayDelete = can('delete_store');

  const [switchStore, isSwitching] = useSingleAction(async () => {
    if (!(await askToSwitch())) return;
    showSnackbar({ title: 'Store switched', message: `You have switched to ${name}.`, variant: 'success' });
  });

  const hasMenu = mayManage || mayDelete;
  return (
    <View style={[styles.row, hasMenu && styles.withMenu]}>
      <View style={styles.fill}>
        <ListRow
          titleComponent={
            <View style={styles.title}>
              <Text variant="titleSmall" numberOfLines={2} style={styles.name}>
                {name}
              </Text>
              {isCurrent ? <Chip2 size="sm" label="Current" themeColor="primaryContainer" /> : null}
            </View>
          }
          description={[address?.street?.trim(), getCityLabel(address?.city)].filter(Boolean).join(', ')}
          icon="storefront-outline"
          iconComponent={
            banner ? <KvrImage source={banner} alt={name} purpose="thumbnail" size="sm" preview={false} /> : undefined
          }
          onPress={mayManage || can('view_store', id) ? () => goTo(workspaceRoutes.storeDetail(id)) : undefined}
          last={isLast}
        />
      </View>
      {hasMenu ? (
        <RowMenu name={name} isBusy={isDeleting || isSwitching} minWidth={200}>
          {mayManage ? (
            <MenuItem
              title="Switch store"
              icon="swap-horizontal"
              disabled={isOnly || isCurrent}
              onPress={() => void switchStore()}
            />
          ) : null}
          {mayManage ? (
            <MenuItem
              title="Edit store"
              icon="content-save-edit-outline"
              onPress={() => goTo(workspaceRoutes.storeForm(id))}
            />
          ) : null}
          {mayManage && mayDelete ? <MenuDivider /> : null}
          {mayDelete ? (
            <MenuItem title="Delete store" icon="delete-outline" disabled={isCurrent} onPress={deletion.onTrue} />
          ) : null}
        </RowMenu>
      ) : null}
      <NamedConfirmation
        visible={deletion.value}
        onClose={deletion.onFalse}
        title="Delete Store"
        icon="delete-outline"
        description={`This will permanently delete ${name}.`}
        sideEffects={[
          'All sales and transaction records tied to this store will be removed.',
          'Store staff access and assignments to this store will be revoked.',
          'Product and inventory records in this store will be deleted.',
        ]}
        consent="I understand that this store deletion is permanent."
        name={name}
        isRunning={isDeleting}
        onConfirm={() => void remove()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  withMenu: { marginRight: -12 },
  fill: { flex: 1, minWidth: 0 },
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  name: { flexShrink: 1, minWidth: 0 },
});
