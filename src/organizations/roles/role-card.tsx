import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { counted, formatTitle } from '@/core/formats/text';
import { useBoolean } from '@/core/use-boolean';
import { useReportedWrite } from '@/core/use-reported-write';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { useSaveForm } from '@/pages/use-save-form';
import type { OrganizationRole } from '@/records/organization';
import { useDeleteOrgRole, useUpdateOrgRole } from '../queries';
import { RoleNameDialog } from './role-name-dialog';

interface RoleCardProps {
  orgId: number;
  role: OrganizationRole;
  mayManage: boolean;
}

/** The chosen role with its number of members, and the buttons to rename and delete it. */
export function RoleCard({ orgId, role, mayManage }: RoleCardProps) {
  const { colors } = useTheme();
  return (
    <AppSurface gap={12}>
      <View>
        <Text variant="titleMedium">{formatTitle(role.name)}</Text>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          {counted(role.member_count ?? 0, 'member')}
        </Text>
      </View>
      {mayManage && !role.is_seeded ? <RoleButtons orgId={orgId} role={role} /> : null}
    </AppSurface>
  );
}

function RoleButtons({ orgId, role }: Omit<RoleCardProps, 'mayManage'>) {
  const { id, name } = role;
  const renaming = useUpdateOrgRole(orgId);
  const removing = useDeleteOrgRole(orgId);
  const dialog = useBoolean();
  const form = useSaveForm({
    start: { name },
    save: (values) => renaming.mutateAsync({ roleId: id, name: values.name.trim() }),
    onSaved: dialog.onFalse,
    failed: { title: 'Error', message: 'Failed to rename' },
  });
  const startRenaming = () => {
    form.reset();
    dialog.onTrue();
  };
  const [remove, isRemoving] = useReportedWrite(() => removing.mutateAsync(id), {
    ask: {
      title: 'Delete role',
      message: `Delete “${name}”? Members must be reassigned first.`,
      confirmLabel: 'Delete',
      destructive: true,
    },
    failed: { title: 'Error', message: 'Failed to delete role' },
  });

  return (
    <View style={styles.buttons}>
      <AppButton mode="outlined" fullWidth disabled={isRemoving} onPress={startRenaming}>
        Rename
      </AppButton>
      <AppButton
        mode="outlined"
        variant="error"
        fullWidth
        loading={isRemoving}
        disabled={isRemoving}
        onPress={() => void remove()}
      >
        Delete
      </AppButton>
      <RoleNameDialog
        visible={dialog.value}
        onClose={dialog.onFalse}
        title="Rename role"
        placeholder="Enter new role name"
        okLabel="Save"
        form={form}
      />
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', gap: 12 } });
