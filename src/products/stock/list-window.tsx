import type { ComponentProps, ReactNode } from 'react';
import { KeyboardAwareModal } from '@/design/keyboard-aware-modal';
import { ListPage } from '@/pages/list-page';
import type { OpenFlag } from './stock-dialog';

type ListWindowProps<Item extends { id: number | string }> = Omit<
  ComponentProps<typeof ListPage<Item>>,
  'header' | 'onClose' | 'blocked'
> & {
  dialog: OpenFlag;
  /** Opens over the list. */
  children?: ReactNode;
};

/** A list in a window over the page that it belongs to. */
export function ListWindow<Item extends { id: number | string }>({ dialog, children, ...list }: ListWindowProps<Item>) {
  return (
    <KeyboardAwareModal
      visible={Boolean(dialog.value)}
      onRequestClose={dialog.onFalse}
      animationType="slide"
      safeArea
      safeAreaEdges={['top']}
    >
      <ListPage {...list} onClose={dialog.onFalse} />
      {children}
    </KeyboardAwareModal>
  );
}
