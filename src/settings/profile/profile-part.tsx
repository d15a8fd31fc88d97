import type { ReactNode } from 'react';
import { useLocalAuth } from '@/core/session/auth-context';
import { ListRow, type ListRowProps } from '@/design/list-row';
import { useBoolean } from '@/design/use-boolean';
import type { FieldBuilders } from '@/forms/use-app-form';
import { FormSheet } from '@/pages/form-sheet';
import { useSaveForm } from '@/pages/use-save-form';
import type { AuthUser } from '@/records/user';
import { type ProfileChanges, useProfileUpdate } from './use-profile-update';

type ProfilePart<Values extends object> = {
  valuesOf: (user: AuthUser) => Values;
  /** What is sent, where it isn't just these. */
  changesOf?: (values: Values) => ProfileChanges;
  /** How they show before the window opens. */
  row: (values: Values) => ListRowProps;
  title: string;
  /** What the user reads once it is saved. */
  saved: string;
  /** What is missing yet, in words. */
  lacks?: (values: Values) => string | false;
  /** There is nothing to send: the window only closes. */
  isStored?: (values: Values) => boolean;
  fields: (f: FieldBuilders<Values>) => ReactNode;
};

/**
 * One detail of the profile, or several that belong together: saved by themselves, whatever is typed into the others. The
 * window stands beside the one that holds the row, which gives way with all that is in it when a page opens over both.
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
