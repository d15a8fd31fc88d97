import type { ReactNode, RefObject } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { AppButton } from './button';
import type { GlyphName } from './glyph';
import { KeyboardAwareModal } from './keyboard-aware-modal';
import { ModalHeader } from './modal-header';
import { PageFooter } from './page-footer';
import type { MainAction } from './state-action';
import { KeepsInput } from './takes-input';

export type SheetProps = {
  visible: boolean;
  /** The user asks to leave; the caller's flag decides. */
  onClose: () => void;
  title: string;
  icon?: GlyphName;
  action?: MainAction;
  /** In place of the main button, where there are several. */
  footer?: ReactNode;
  /** What stands in it is on its way. */
  isSending?: boolean;
  /** Of a form that leads to its first error. */
  scrollRef?: RefObject<ScrollView | null>;
  children?: ReactNode;
};

/** A window over the page for a choice, some facts or a small form. Nothing in it is built before it opens. */
export function Sheet(props: SheetProps) {
  const { visible, onClose, title, icon, action, footer, isSending, scrollRef, children } = props;
  return (
    <KeyboardAwareModal
      visible={visible}
      onRequestClose={onClose}
      animationType="slide"
      safeArea
      safeAreaEdges={['top']}
    >
      <ModalHeader title={title} icon={icon} onClose={onClose} />
      <ScrollView ref={scrollRef} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <KeepsInput isSending={isSending ?? action?.loading}>{children}</KeepsInput>
      </ScrollView>
      {footer ?? (action ? <MainButton {...action} /> : null)}
    </KeyboardAwareModal>
  );
}

function MainButton({ label, lacks, reads, loading = false, disabled = false, ...button }: MainAction) {
  return (
    <PageFooter key={reads} note={lacks}>
      <AppButton
        size="lg"
        mode="contained"
        {...button}
        loading={loading}
        disabled={disabled || loading || Boolean(lacks)}
      >
        {label}
      </AppButton>
    </PageFooter>
  );
}

const styles = StyleSheet.create({
  content: { padding: 16, gap: 16 },
});
