import { Alert } from 'react-native';
import { CustomDialog } from '@/design/custom-dialog';
import { FormTextInput } from '@/forms/text-input';
import type { AppFormState, FieldBuilders } from '@/forms/use-app-form';

interface RoleNameDialogProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  placeholder: string;
  okLabel: string;
  /** The result of `useSaveForm`. */
  form: {
    f: FieldBuilders<{ name: string }>;
    form: Pick<AppFormState<{ name: string }>, 'values'>;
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
      content={<FormTextInput title="Role name" placeholder={placeholder} {...form.f.text('name')} />}
      okButton={{ label: okLabel, loading: form.isSaving, onPress: save }}
    />
  );
}
