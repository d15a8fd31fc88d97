import { Text } from 'react-native-paper';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { FormTextInput } from '@/forms/text-input';
import { FormSheet } from '@/pages/form-sheet';
import { InsteadOfData } from '@/pages/instead-of-data';
import { useSaveForm } from '@/pages/use-save-form';
import type { Responsibility } from '@/records/organization';
import { useCreateOrgResponsibility } from '../queries';
import { ResponsibilitySelector } from './responsibility-selector';
import type { StepProps } from './step';

/** Chooses the responsibilities of the new member. */
export function ResponsibilitiesStep({ form, org, responsibilities }: StepProps) {
  const dialog = useBoolean();
  const { data } = responsibilities;
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Responsibilities" />
      <Text variant="bodyMedium">Select responsibilities this member should see after accepting.</Text>
      {data ? (
        <ResponsibilitySelector
          items={data}
          selectedIds={form.values.responsibility_ids}
          onChange={(ids) => form.setField('responsibility_ids', ids)}
          emptyLabel="No responsibilities are available yet."
        />
      ) : (
        <InsteadOfData query={responsibilities} />
      )}
      <AppButton mode="outlined" icon="plus" onPress={dialog.onTrue}>
        Add custom responsibility
      </AppButton>
      <ResponsibilityDialog
        visible={dialog.value}
        onClose={dialog.onFalse}
        orgId={org?.id ?? 0}
        onAdded={({ id }) =>
          form.setValues((values) => ({
            ...values,
            responsibility_ids: [...new Set([...values.responsibility_ids, id])],
          }))
        }
      />
    </AppSurface>
  );
}

type ResponsibilityDialogProps = {
  visible: boolean;
  onClose: () => void;
  orgId: number;
  onAdded: (made: Responsibility) => void;
};

const NOTHING_YET = { name: '', description: '' };

/** Creates a responsibility for the organization. */
function ResponsibilityDialog({ visible, onClose, orgId, onAdded }: ResponsibilityDialogProps) {
  const { mutateAsync } = useCreateOrgResponsibility(orgId);
  const form = useSaveForm({
    start: NOTHING_YET,
    save: ({ name, description }) => mutateAsync({ name: name.trim(), description: description.trim() }),
    resetAfterSave: true,
    onSaved: (made) => {
      onAdded(made);
      onClose();
    },
    failed: { title: 'Responsibilities', message: 'Could not add responsibility.' },
  });
  const { f } = form;
  return (
    <FormSheet
      visible={visible}
      onClose={onClose}
      title="Add custom responsibility"
      form={form}
      action={{ label: 'Add responsibility' }}
    >
      <FormTextInput
        title="Name"
        placeholder="e.g. Verify stock quantities"
        {...f.text('name', { validate: (name) => Boolean(name.trim()) || 'Enter a responsibility name.' })}
      />
      <FormTextInput title="Description" placeholder="Optional description" multiline {...f.text('description')} />
    </FormSheet>
  );
}
