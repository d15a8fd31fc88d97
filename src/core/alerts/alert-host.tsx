import { useEffect } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { useTheme } from 'react-native-paper';
import { useIsAppLocked } from '@/core/lock/app-locked';
import type { AlertRecord, AlertValues } from './alert-context';
import { AlertMessageLayer, WindowMessages } from './alert-outlet';
import { AlertPromptDialog } from './alert-prompt-dialog';
import type { AlertSlots } from './alert-slots';
import { AlertTheme } from './alert-theme';
import { NativeAlertDialog } from './native-alert-dialog';
import { useAlertSlots } from './use-alert-slots';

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
      <AlertMessageLayer message={question} onDismiss={onDismiss} />
    </View>
  );
}

/** Draws messages, the state of the connection and the open question over the screens. */
export function AppAlertHost({ slots }: { slots: AlertSlots }) {
  const { message, questions, outlets } = useAlertSlots(slots);
  // While the app is locked, only its owner may read or answer a question.
  const isLocked = useIsAppLocked();
  const question = isLocked ? undefined : questions[0];

  useEffect(() => {
    if (!message.visible || isLocked) return;
    const timer = setTimeout(() => slots.dismissMessage(message), message.autoHideMs ?? 3500);
    return () => clearTimeout(timer);
  }, [slots, message, isLocked]);

  return (
    <AlertTheme>
      {outlets.length === 0 ? <WindowMessages slots={slots} /> : null}
      {question ? (
        // Mounted only while a question is open: the modal that opens last lies above every open sheet.
        <Modal
          transparent
          statusBarTranslucent
          navigationBarTranslucent
          animationType="fade"
          onRequestClose={() => {
            if (question.kind === 'native' && question.cancelable !== false) slots.dismissQuestion(question);
          }}
        >
          <QuestionView
            key={`${question.id}:${question.dedupeKey}`}
            question={question}
            onDismiss={() => slots.dismissQuestion(question)}
          />
        </Modal>
      ) : null}
    </AlertTheme>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
});
