import { type ReactNode, useState } from 'react';
import { Sheet, type SheetProps } from '@/design/sheet';
import { AppForm } from '@/forms/use-app-form';
import type { FormPageProps } from './form-page';

export type FormSheetProps = Pick<SheetProps, 'visible' | 'onClose' | 'title' | 'icon' | 'footer'> & {
  /** What `useSaveForm` gives. */
  form: FormPageProps['form'];
  /** The main button. It saves, unless it does something of its own. In its place, a `footer` holds several. */
  action?: SheetProps['action'];
  children: ReactNode;
};

/** A small form in a window over its page. */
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
 * For a list whose entries are made and changed in such a window. Each opening is a form of its own: `opening` is its
 * key.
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
    // A save that ends late must not close the form that was opened since.
    close: () => setEditor((now) => (now.opening === opening ? { ...now, visible: false } : now)),
  };
}
