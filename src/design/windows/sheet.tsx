import type { ReactNode, RefObject } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { AppButton } from '@/design/buttons/button';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import type { MainAction } from '@/design/buttons/state-action';
import { PageFooter } from '@/design/page/page-footer';
import type { GlyphName } from '@/design/pictures/glyph';
import { KeyboardAwareModal } from './keyboard-aware-modal';
import { ModalHeader } from './modal-header';

export type SheetProps = {
  visible: boolean;
  /** Called when the user closes the window. The caller controls `visible`. */
  onClose: () => void;
  title: string;
  icon?: GlyphName;
  action?: MainAction;
  /** What became of the last press. Shown above the main button. */
  note?: string;
  /** Replaces the main button, for several buttons. */
  footer?: ReactNode;
  /** The form is being sent: its fields are disabled. */
  isSending?: boolean;
  /** From a form, to scroll to its first error. */
  scrollRef?: RefObject<ScrollView | null>;
  children?: ReactNode;
};

/** A window above the page for a choice, some facts or a small form. Its content renders only while it is open. */
export function Sheet(props: SheetProps) {
  const { visible, onClose, title, icon, action, note, footer, isSending, scrollRef, children } = props;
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
        <DisabledWhileSending isSending={isSending ?? action?.loading}>{children}</DisabledWhileSending>
      </ScrollView>
      {footer ?? (action ? <MainButton {...action} note={note} /> : null)}
    </KeyboardAwareModal>
  );
}

function MainButton(props: MainAction & { note?: string }) {
  const { label, lacks, note, loading = false, disabled = false, ...button } = props;
  return (
    <PageFooter note={lacks || note}>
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
