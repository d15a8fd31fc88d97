import { useState } from 'react';
import { Alert } from 'react-native';
import { reportFailure } from '@/core/alerts/report-failure';
import { useSingleAction } from '@/core/use-single-action';
import { CustomDialog } from '@/design/custom-dialog';
import { useEachOpening } from '@/design/use-openings';
import { TextInput } from '@/forms/text-input';

interface RoleNameDialogProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  placeholder: string;
  okLabel: string;
  /** Stands in the field at each opening. Without it, what was typed before is still there. */
  name?: string;
  save: (name: string) => Promise<void>;
  failed: string;
}

/** Names a role, a new one or one that is there. */
export function RoleNameDialog(props: RoleNameDialogProps) {
  const { visible, onClose, title, placeholder, okLabel, name, save, failed } = props;
  const [typed, setTyped] = useState('');
  useEachOpening(visible, () => {
    if (name !== undefined) setTyped(name);
  });

  const [submit, isSaving] = useSingleAction(async () => {
    const wanted = typed.trim();
    if (!wanted) {
      Alert.alert('Name required', 'Enter a role name.');
      return;
    }
    try {
      await save(wanted);
    } catch (error) {
      reportFailure(error, failed, 'Error');
      return;
    }
    setTyped('');
    onClose();
  });

  return (
    <CustomDialog
      visible={visible}
      onHide={onClose}
      title={title}
      content={<TextInput title="Role name" placeholder={placeholder} value={typed} onChangeText={setTyped} />}
      // While it fades away, it takes no second half of a double tap.
      okButton={{ label: okLabel, loading: isSaving, onPress: () => void (visible && submit()) }}
    />
  );
}
