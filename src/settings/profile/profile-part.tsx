import type { ReactNode } from 'react';
import { useLocalAuth } from '@/core/session/auth-context';
import { useBoolean } from '@/core/use-boolean';
import { ListRow, type ListRowProps } from '@/design/lists/list-row';
import type { FieldBuilders } from '@/forms/use-app-form';
import { FormSheet } from '@/pages/form-sheet';
import { useSaveForm } from '@/pages/use-save-form';
import type { AuthUser } from '@/records/user';
import { type ProfileChanges, useProfileUpdate } from './use-profile-update';

type ProfilePart<Values extends object> = {
  valuesOf: (user: AuthUser) => Values;
  /** The changes to send, if they differ from the values. */
  changesOf?: (values: Values) => ProfileChanges;
  /** The row that opens the window. */
  row: (values: Values) => ListRowProps;
  title: string;
  /** The message after a save. */
  saved: string;
  /** Why the values can't be saved yet. */
  lacks?: (values: Values) => string | false;
  /** True if there is nothing to send: "Save" only closes the window. */
  isStored?: (values: Values) => boolean;
  fields: (f: FieldBuilders<Values>) => ReactNode;
};

/**
 * One detail of the profile with its own window and its own save. The caller draws the window beside the sheet with the
 * rows, not in it: the sheet unmounts its content when another page opens.
 */
export function useProfilePart<Values extends object>(user: AuthUser, part: ProfilePart<Values>) {
  const { valuesOf, changesOf, row, title, saved, lacks, isStored, fields } = part;
  const { refetchUser } = useLocalAuth();
  const updateProfile = useProfileUpdate();
  const sheet = useBoolean();
  const form = useSaveForm({
    start: valuesOf(user),
    save: (values) => updateProfile(changesOf?.(values) ?? values),
    done: { title: 'Profile updated', message: saved },
    onSaved: () => {
      void refetchUser().catch(() => undefined);
      sheet.onFalse();
    },
    failed: { title: 'Update failed', message: 'Failed to update profile' },
  });
  const { values } = form.form;
  const missing = lacks?.(values);
  return {
    row: <ListRow {...row(values)} onPress={sheet.onTrue} />,
    window: (
      <FormSheet
        visible={sheet.value}
        onClose={sheet.onFalse}
        title={title}
        form={form}
        action={{
          label: 'Save',
          disabled: Boolean(missing),
          lacks: form.isChanged && missing,
          onPress: isStored?.(values) ? sheet.onFalse : () => void form.submit(),
        }}
      >
        {fields(form.f)}
      </FormSheet>
    ),
  };
}
