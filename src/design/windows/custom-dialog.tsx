import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Dialog, Divider, Portal } from 'react-native-paper';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useMessagesAtTop } from '@/core/alerts/message-room';
import { AppButton } from '@/design/buttons/button';
import { AreButtonsHeld, useAreButtonsHeld } from '@/design/buttons/held-buttons';
import { DisabledWhileSending, InputEnabled } from '@/design/buttons/input-enabled';
import { KeyboardAwareView } from '@/design/page/keyboard-aware-view';
import { useIsInView } from '@/design/page/use-is-in-view';
import { useTheme } from '@/design/theme/use-theme';
import { FrozenWhenClosed } from './frozen-when-closed';
import { useCloseOnBack } from './use-close-on-back';
import { useFocusTrap } from './use-focus-trap';
import { useOpenings } from './use-openings';

export type DialogButton = { label?: string; onPress: () => void; loading?: boolean; disabled?: boolean };

type CustomDialogProps = {
  visible: boolean;
  /**
   * Called when the user closes the dialog: with "Cancel", a tap outside, or the back button. The caller controls
   * `visible`.
   */
  onHide: () => void;
  title?: string;
  content?: ReactNode;
  okButton?: DialogButton;
  /** Further buttons, after "Cancel". */
  actions?: ReactNode[];
  /** Adds a "Back" button. */
  backButtonOnPress?: () => void;
};

/** A small window in the middle of the screen, with buttons. A `Sheet` covers the whole page. */
export function CustomDialog(props: CustomDialogProps) {
  const { visible } = props;
  const openings = useOpenings(visible);
  // Read here, since the content of a portal has no access to the page's contexts.
  const isInView = useIsInView();
  if (!openings) return null;
  // Portals lie above each other in the order of mounting. With a new key for each opening, the latest dialog is on
  // top.
  return (
    <Portal key={openings}>
      <KeyboardAwareView keyboardMayBeUp>
        <InputEnabled value={visible}>
          <DialogWindow {...props} visible={visible && isInView} />
        </InputEnabled>
      </KeyboardAwareView>
    </Portal>
  );
}

function DialogWindow(props: CustomDialogProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // React Native Paper only animates a dialog that becomes visible after it was mounted.
  const [mounted, setMounted] = useState(false);
  useEffect(() => setMounted(true), []);
  useMessagesAtTop(props.visible);
  useCloseOnBack(props.visible, props.onHide);

  return (
    <Dialog
      visible={props.visible && mounted}
      onDismiss={() => props.onHide()}
      style={[
        styles.dialog,
        { backgroundColor: colors.surfaceContainer, borderColor: colors.outlineVariant, marginBottom: bottom },
      ]}
    >
      <DialogFrame {...props} />
    </Dialog>
  );
}

function DialogFrame({ visible, title, content, okButton, actions, backButtonOnPress, onHide }: CustomDialogProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const frame = useRef<View>(null);
  useFocusTrap(frame, onHide);
  const quiet = { color: colors.onSurfaceVariant };
  const isHeld = useAreButtonsHeld();

  return (
    <View ref={frame} role="dialog" aria-modal aria-label={title} tabIndex={-1} style={styles.frame}>
      <Dialog.Title style={styles.title}>{title}</Dialog.Title>
      <Divider />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.scroll}
        contentContainerStyle={{ paddingTop: 16, paddingBottom: 24 + bottom }}
      >
        <Dialog.Content style={styles.content}>
          <DisabledWhileSending isSending={okButton?.loading}>
            <FrozenWhenClosed isOpen={visible}>{content}</FrozenWhenClosed>
          </DisabledWhileSending>
        </Dialog.Content>
      </ScrollView>
      <View style={styles.actions}>
        <AppButton textStyle={quiet} onPress={onHide}>
          Cancel
        </AppButton>
        {actions}
        {backButtonOnPress && (
          <AppButton textStyle={quiet} onPress={backButtonOnPress}>
            Back
          </AppButton>
        )}
        {okButton && (
          <AreButtonsHeld value={isHeld}>
            <AppButton
              mode="contained"
              loading={okButton.loading}
              disabled={okButton.loading || okButton.disabled}
              onPress={okButton.onPress}
            >
              {okButton.label || 'Ok'}
            </AppButton>
          </AreButtonsHeld>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  dialog: { width: '90%', maxWidth: 560, maxHeight: '90%', alignSelf: 'center', marginTop: 0, borderWidth: 1 },
  frame: { flexShrink: 1 },
  title: { fontSize: 20, fontWeight: '600', marginTop: 24 },
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { paddingBottom: 0, gap: 24 },
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
    paddingTop: 16,
    paddingHorizontal: 24,
    paddingBottom: 24,
  },
});
