import { type ReactNode, useState } from 'react';
import { Sheet, type SheetProps } from '@/design/windows/sheet';
import { AppForm } from '@/forms/use-app-form';
import type { FormPageProps } from './form-page';

type FormSheetProps = Pick<SheetProps, 'visible' | 'onClose' | 'title' | 'icon' | 'footer'> & {
  /** The result of `useSaveForm`. */
  form: FormPageProps['form'];
  /** The main button. It saves the form, unless it has its own `onPress`. Use `footer` for several buttons. */
  action?: SheetProps['action'];
  children: ReactNode;
};

/** A small form in a window above its page. */
export function FormSheet({ form, action, children, ...sheet }: FormSheetProps) {
  const { isSaving, submit, scrollRef } = form;
  return (
    <Sheet
      {...sheet}
      scrollRef={scrollRef}
      action={action && { loading: isSaving, onPress: () => void submit(), ...action }}
    >
      <AppForm {...form.form.formProps}>{children}</AppForm>
    </Sheet>
  );
}

/**
 * For a list whose entries open in a form sheet. Pass `opening` as the form's key, so that each opening starts with a
 * new form.
 */
export function useEditor<Item>() {
  const [editor, setEditor] = useState<{ opening: number; visible: boolean; item?: Item }>({
    opening: 0,
    visible: false,
  });
  const { opening } = editor;
  return {
    ...editor,
    open: (item?: Item) => setEditor({ opening: opening + 1, visible: true, item }),
    // A save that ends late must not close a form that was opened since.
    close: () => setEditor((now) => (now.opening === opening ? { ...now, visible: false } : now)),
  };
}
