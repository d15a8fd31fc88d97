import type { ReactNode } from 'react';
import { useLocalAuth } from '@/core/session/auth-context';
import { useBoolean } from '@/core/use-boolean';
import type { FormPageProps } from '@/pages/form-page';
import { FormSheet } from '@/pages/form-sheet';
import { useSaveForm } from '@/pages/use-save-form';
import { type ProfileChanges, useProfileUpdate } from './use-profile-update';

type DetailOptions<Values extends object> = {
  start: Values;
  /** What to send, if the fields differ from those of the user's record. */
  toChanges?: (values: Values) => ProfileChanges;
  /** The message after a save. */
  saved: string;
};

/** One detail of the profile, such as the name: a form with its own save, and whether its window is open. */
export function useProfileDetail<Values extends object>({ start, toChanges, saved }: DetailOptions<Values>) {
  const { refetchUser } = useLocalAuth();
  const updateProfile = useProfileUpdate();
  const sheet = useBoolean();
  const form = useSaveForm({
    start,
    save: (values) => updateProfile(toChanges?.(values) ?? values),
    done: { title: 'Profile updated', message: saved },
    onSaved: () => {
      void refetchUser().catch(() => undefined);
      sheet.onFalse();
    },
    failed: { title: 'Update failed', message: 'Failed to update profile' },
  });
  return { form, f: form.f, values: form.form.values, isOpen: sheet.value, open: sheet.onTrue, close: sheet.onFalse };
}

export type ProfileDetail<Values extends object> = ReturnType<typeof useProfileDetail<Values>>;

interface DetailWindowProps {
  detail: { form: FormPageProps['form']; isOpen: boolean; close: () => void };
  title: string;
  /** Why the values can't be saved yet. */
  lacks?: string | false;
  /** By default "Save" sends the form. */
  onSave?: () => void;
  children: ReactNode;
}

/** The window in which a detail is changed. */
export function DetailWindow({ detail, title, lacks, onSave, children }: DetailWindowProps) {
  const { form, isOpen, close } = detail;
  return (
    <FormSheet
      visible={isOpen}
      onClose={close}
      title={title}
      form={form}
      action={{
        label: 'Save',
        disabled: Boolean(lacks),
        lacks: form.isChanged && lacks,
        onPress: onSave ?? (() => void form.submit()),
      }}
    >
      {children}
    </FormSheet>
  );
}
