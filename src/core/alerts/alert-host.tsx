import { type ReactNode, use, useEffect, useId, useLayoutEffect, useState } from 'react';
import { KeyboardAvoidingView, Modal, StyleSheet, View } from 'react-native';
import { useTheme } from 'react-native-paper';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { type AlertRecord, AlertStoreContext, type AlertValues, useConnection, useShownAlerts } from './alert-context';
import { AlertPromptDialog } from './alert-prompt-dialog';
import { AlertSnackbar } from './alert-snackbar';
import type { AlertStore } from './alert-store';
import { AlertStrip } from './alert-strip';
import { AlertTheme } from './alert-theme';
import { createMessageRoom, MessageRoomContext, useMessagePlace, useMessagesAtTop } from './message-room';
import { NativeAlertDialog } from './native-alert-dialog';

interface SnackbarLayerProps {
  message: AlertRecord;
  onDismiss: () => void;
}

/** The snackbar at the bottom of the window, above its buttons. Touches beside the snackbar pass through. */
function SnackbarLayer({ message, onDismiss }: SnackbarLayerProps) {
  const insets = use(SafeAreaInsetsContext);
  const { atTop, above } = useMessagePlace();
  return (
    <KeyboardAvoidingView behavior="padding" style={[styles.layer, atTop && { ...styles.atTop, top: insets?.top }]}>
      <AlertSnackbar alert={message} onDismiss={onDismiss} bottomInset={(insets?.bottom ?? 0) + above} />
    </KeyboardAvoidingView>
  );
}

/** The snackbar, and the line at the top. The app's own window has no id, and shows them while no other one is open. */
function WindowMessages({ store, id }: { store: AlertStore; id?: string }) {
  const insets = use(SafeAreaInsetsContext);
  const connectivity = useConnection();
  const { message, windows } = useShownAlerts(store);
  if (windows.at(-1) !== id) return null;
  return (
    <AlertTheme>
      {message && message.kind !== 'banner' ? (
        <SnackbarLayer message={message} onDismiss={() => store.dismiss(message)} />
      ) : null}
      <AlertStrip connectivity={connectivity} message={message} topInset={insets?.top ?? 0} />
    </AlertTheme>
  );
}

interface ModalMessagesProps {
  store: AlertStore;
  atTop: boolean;
}

function ModalMessages({ store, atTop }: ModalMessagesProps) {
  const id = useId();
  useMessagesAtTop(atTop);
  useLayoutEffect(() => store.openWindow(id), [store, id]);
  return <WindowMessages store={store} id={id} />;
}

interface AlertOutletProps {
  /** Shows the messages at the top: the modal has buttons at its bottom. */
  atTop?: boolean;
  children?: ReactNode;
}

/** Shows the app's messages inside a modal, which would cover them otherwise. */
export function AlertOutlet({ atTop = false, children }: AlertOutletProps) {
  const store = use(AlertStoreContext);
  const [room] = useState(createMessageRoom);
  return (
    <MessageRoomContext value={room}>
      {children}
      {store ? <ModalMessages store={store} atTop={atTop} /> : null}
    </MessageRoomContext>
  );
}

interface QuestionViewProps {
  question: AlertRecord;
  onDismiss: () => boolean;
}

function QuestionView({ question, onDismiss }: QuestionViewProps) {
  const { dark } = useTheme();

  async function submit(values: AlertValues) {
    if (question.onConfirm) await question.onConfirm(values);
    else await question.action?.onPress?.(values);
  }

  if (question.mode === 'prompt') {
    return <AlertPromptDialog alert={question} onDismiss={onDismiss} onSubmit={submit} />;
  }
  if (question.kind === 'native') return <NativeAlertDialog alert={question} onDismiss={onDismiss} />;
  return (
    <View style={[styles.fill, { backgroundColor: dark ? 'rgba(0,0,0,0.32)' : 'rgba(0,0,0,0.18)' }]}>
      <SnackbarLayer message={question} onDismiss={onDismiss} />
    </View>
  );
}

/** Draws messages, the state of the connection and the open question over the screens. */
export function AppAlertHost({ store }: { store: AlertStore }) {
  const { message, question } = useShownAlerts(store);

  useEffect(() => {
    if (!message) return;
    const timer = setTimeout(() => store.dismiss(message), message.autoHideMs);
    return () => clearTimeout(timer);
  }, [store, message]);

  return (
    <>
      <WindowMessages store={store} />
      {question ? (
        // Mounted only while a question is open: the modal that opens last lies above every open sheet.
        <Modal
          transparent
          statusBarTranslucent
          navigationBarTranslucent
          animationType="fade"
          onRequestClose={() => {
            if (question.kind === 'native' && question.cancelable !== false) store.dismiss(question);
          }}
        >
          <AlertTheme>
            <QuestionView
              key={`${question.id}:${question.dedupeKey}`}
              question={question}
              onDismiss={() => store.dismiss(question)}
            />
          </AlertTheme>
        </Modal>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  layer: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end', pointerEvents: 'box-none', zIndex: 1000 },
  atTop: { justifyContent: 'flex-start', paddingTop: 12 },
});
