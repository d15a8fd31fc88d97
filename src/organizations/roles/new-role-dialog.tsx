import { useSaveForm } from '@/pages/use-save-form';
import { useCreateOrgRole } from '../queries';
import { RoleNameDialog } from './role-name-dialog';

type NewRoleDialogProps = {
  orgId: number;
  visible: boolean;
  onClose: () => void;
  onMade: (roleId: number) => void;
};

/** Creates a role, at first without any rights. */
export function NewRoleDialog({ orgId, visible, onClose, onMade }: NewRoleDialogProps) {
  const creating = useCreateOrgRole(orgId);
  const form = useSaveForm({
    start: { name: '' },
    save: ({ name }) => creating.mutateAsync({ name: name.trim() }),
    isForMany: true,
    onSaved: ({ id }) => {
      onMade(id);
      onClose();
    },
    failed: { title: 'Error', message: 'Failed to create role' },
  });
  return (
    <RoleNameDialog
      visible={visible}
      onClose={onClose}
      title="Create role"
      placeholder="Enter role name"
      okLabel="Create"
      form={form}
    />
  );
}
