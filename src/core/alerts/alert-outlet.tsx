import { useContext, useId, useLayoutEffect } from 'react';
import { KeyboardAvoidingView, StyleSheet } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import type { AlertRecord } from './alert-context';
import type { AlertSlots } from './alert-slots';
import { AlertSnackbar } from './alert-snackbar';
import { AlertTheme } from './alert-theme';
import { AlertSlotsContext, useAlertSlots } from './use-alert-slots';

interface AlertMessageLayerProps {
  message: AlertRecord;
  onDismiss: () => void;
}

/** The snackbar over whatever fills the parent; touches beside it pass through. */
export function AlertMessageLayer({ message, onDismiss }: AlertMessageLayerProps) {
  const insets = useContext(SafeAreaInsetsContext);
  if (!message.visible || !message.message || (message.kind === 'banner' && !message.blocking)) return null;
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.layer}>
      <AlertSnackbar alert={message} onDismiss={onDismiss} bottomInset={insets?.bottom} />
    </KeyboardAvoidingView>
  );
}

function OpenOutlet({ slots }: { slots: AlertSlots }) {
  const id = useId();
  const { message, outlets } = useAlertSlots(slots);
  useLayoutEffect(() => slots.openOutlet(id), [slots, id]);
  if (outlets.at(-1) !== id) return null;
  return (
    <AlertTheme>
      <AlertMessageLayer message={message} onDismiss={() => slots.dismissMessage(message)} />
    </AlertTheme>
  );
}

/**
 * A modal covers the messages of the app, so it mounts an outlet as its last child, filling its whole window:
 * the topmost outlet shows them instead.
 */
export function AlertOutlet() {
  const slots = useContext(AlertSlotsContext);
  return slots ? <OpenOutlet slots={slots} /> : null;
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end', pointerEvents: 'box-none', zIndex: 1000 },
});
