/*
 * Draws the current message and the connection strip inside whichever window is on top. An outlet
 * registers its id with the slots when it mounts and unregisters when it unmounts; the last id in
 * the list draws, the others return null. The records come from the slots, and dismissing hands
 * the same record back.
 */
import { type ReactNode, useContext, useId, useLayoutEffect, useState } from 'react';
import { KeyboardAvoidingView, StyleSheet } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useIsAppLocked } from '@/core/lock/app-locked';
import { type AlertRecord, useConnection } from './alert-context';
import type { AlertSlots } from './alert-slots';
import { AlertSnackbar } from './alert-snackbar';
import { AlertStrip } from './alert-strip';
import { AlertTheme } from './alert-theme';
import { createMessageRoom, MessageRoomContext, useMessagePlace } from './message-room';
import { AlertSlotsContext, useAlertSlots } from './use-alert-slots';

interface AlertMessageLayerProps {
  message: AlertRecord;
  onDismiss: () => void;
}

/** The snackbar at the bottom of the parent, above its buttons. Touches beside the snackbar pass through. */
export function AlertMessageLayer({ message, onDismiss }: AlertMessageLayerProps) {
  const insets = useContext(SafeAreaInsetsContext);
  const { atTop, above } = useMessagePlace();
  // A banner that doesn't block is left to AlertStrip, which gets the same record from
  // WindowMessages.
  if (!message.visible || !message.message || (message.kind === 'banner' && !message.blocking)) return null;
  return (
    <KeyboardAvoidingView behavior="padding" style={[styles.layer, atTop && { ...styles.atTop, top: insets?.top }]}>
      <AlertSnackbar alert={message} onDismiss={onDismiss} bottomInset={(insets?.bottom ?? 0) + above} />
    </KeyboardAvoidingView>
  );
}

/** Shows the app's messages over the content of a window: the snackbar, and the line at the top. */
export function WindowMessages({ slots }: { slots: AlertSlots }) {
  const insets = useContext(SafeAreaInsetsContext);
  const connectivity = useConnection();
  const { message: latest } = useAlertSlots(slots);
  // While locked, a hidden copy goes to both children. Unlocked, the record itself must pass
  // through, because dismissMessage compares by identity and would ignore a copy.
  const message = useIsAppLocked() ? { ...latest, visible: false } : latest;
  return (
    <>
      <AlertMessageLayer message={message} onDismiss={() => slots.dismissMessage(message)} />
      <AlertStrip connectivity={connectivity} message={message} topInset={insets?.top ?? 0} />
    </>
  );
}

function OpenOutlet({ slots }: { slots: AlertSlots }) {
  const id = useId();
  const { outlets } = useAlertSlots(slots);
  // The returned function removes the id again, so closing the top modal lets the outlet below it
  // draw.
  useLayoutEffect(() => slots.openOutlet(id), [slots, id]);
  if (outlets.at(-1) !== id) return null;
  return (
    <AlertTheme>
      <WindowMessages slots={slots} />
    </AlertTheme>
  );
}

/** Shows the app's messages inside a modal, which would cover them otherwise. The topmost outlet shows them. */
export function AlertOutlet({ children }: { children?: ReactNode }) {
  // Without slots the children are still drawn, just without messages.
  const slots = useContext(AlertSlotsContext);
  // Created once and kept for the life of the outlet; the children and the messages share it
  // through the context.
  const [room] = useState(createMessageRoom);
  return (
    <MessageRoomContext value={room}>
      {children}
      {slots ? <OpenOutlet slots={slots} /> : null}
    </MessageRoomContext>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end', pointerEvents: 'box-none', zIndex: 1000 },
  atTop: { justifyContent: 'flex-start', paddingTop: 12 },
});
