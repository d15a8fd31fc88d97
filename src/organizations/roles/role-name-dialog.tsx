import { Alert } from 'react-native';
import { CustomDialog } from '@/design/windows/custom-dialog';
import { FormTextInput } from '@/forms/text-input';
import { AppForm, type AppFormState, type FieldBuilders } from '@/forms/use-app-form';
import { useSaveForm } from '@/pages/use-save-form';
import { useCreateOrgRole } from '../queries';

interface RoleNameDialogProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  placeholder: string;
  okLabel: string;
  /** The result of `useSaveForm`. */
  form: {
    f: FieldBuilders<{ name: string }>;
    form: Pick<AppFormState<{ name: string }>, 'formProps' | 'values'>;
    submit: () => Promise<unknown>;
    isSaving: boolean;
  };
}

/** Asks for the name of a new or an existing role. */
export function RoleNameDialog({ visible, onClose, title, placeholder, okLabel, form }: RoleNameDialogProps) {
  function save() {
    if (form.form.values.name.trim()) void form.submit();
    else Alert.alert('Name required', 'Enter a role name.');
  }
  return (
    <CustomDialog
      visible={visible}
      onHide={onClose}
      title={title}
      content={
        <AppForm {...form.form.formProps}>
          <FormTextInput title="Role name" placeholder={placeholder} {...form.f.text('name')} />
        </AppForm>
      }
      okButton={{ label: okLabel, loading: form.isSaving, onPress: save }}
    />
  );
}

type NewRoleDialogProps = {
  orgId: number;
  visible: boolean;
  onClose: () => void;
  onMade: (roleId: number) => void;
};

/** Creates a role without permissions. */
export function NewRoleDialog({ orgId, visible, onClose, onMade }: NewRoleDialogProps) {
  const creating = useCreateOrgRole(orgId);
  const form = useSaveForm({
    start: { name: '' },
    save: ({ name }) => creating.mutateAsync({ name: name.trim() }),
    resetAfterSave: true,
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
