import type { ComponentProps, ReactNode } from 'react';
import { KeyboardAwareModal } from '@/design/windows/keyboard-aware-modal';
import { ListPage } from './list-page';

type ListWindowProps<Item extends { id: number | string }> = Omit<
  ComponentProps<typeof ListPage<Item>>,
  'header' | 'onClose' | 'blocked'
> & {
  visible: boolean;
  onClose: () => void;
  /** Opens above the list. */
  children?: ReactNode;
};

/** A list in a window above its page. */
export function ListWindow<Item extends { id: number | string }>(props: ListWindowProps<Item>) {
  const { visible, onClose, children, ...list } = props;
  return (
    <KeyboardAwareModal
      visible={visible}
      onRequestClose={onClose}
      animationType="slide"
      safeArea
      safeAreaEdges={['top']}
    >
      <ListPage {...list} onClose={onClose} />
      {children}
    </KeyboardAwareModal>
  );
}
