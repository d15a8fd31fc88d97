import { Fragment, useEffect, useState } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { useTheme } from 'react-native-paper';
import { useIsAppLocked } from '@/core/lock/app-locked';
import { DOUBLE_TAP_MS, READING_MS, useHoldTrue } from '@/core/use-hold-true';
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

/** Takes the second tap of whoever was led to a question by the first: nobody has read it yet. */
function FirstMoment({ slots }: { slots: AlertSlots }) {
  const [isNew, setIsNew] = useState(true);
  const [lingerMs] = useState(() => (slots.isNextQuestion() ? READING_MS : DOUBLE_TAP_MS));
  useEffect(() => {
    if (isNew) setIsNew(false);
  }, [isNew]);
  // Whoever goes on pressing has still not read it.
  const beginAnew = () => {
    setIsNew(true);
    return true;
  };
  return useHoldTrue(isNew, lingerMs) ? (
    <View
      collapsable={false}
      testID="question-moment"
      onStartShouldSetResponder={beginAnew}
      style={StyleSheet.absoluteFill}
    />
  ) : null;
}

/** Draws messages, the state of the connection and the open question over the screens. */
export function AppAlertHost({ slots }: { slots: AlertSlots }) {
  const { message, questions, outlets } = useAlertSlots(slots);
  // Whoever has picked up a locked phone neither reads nor answers it.
  const isLocked = useIsAppLocked();
  const question = isLocked ? undefined : questions[0];
  const isCovered = useHoldTrue(question !== undefined);

  useEffect(() => {
    if (!message.visible || isLocked) return;
    const timer = setTimeout(() => slots.dismissMessage(message), message.autoHideMs ?? 3500);
    return () => clearTimeout(timer);
  }, [slots, message, isLocked]);

  return (
    <AlertTheme>
      {outlets.length === 0 ? <WindowMessages slots={slots} /> : null}
      {isCovered ? (
        // Mounted only while it asks: a modal that opens last lies above every open sheet.
        <Modal
          transparent
          statusBarTranslucent
          navigationBarTranslucent
          animationType="fade"
          onRequestClose={() => {
            if (question?.kind === 'native' && question.cancelable !== false) slots.dismissQuestion(question);
          }}
        >
          {question ? (
            <Fragment key={`${question.id}:${question.dedupeKey}`}>
              <QuestionView question={question} onDismiss={() => slots.dismissQuestion(question)} />
              <FirstMoment slots={slots} />
            </Fragment>
          ) : null}
        </Modal>
      ) : null}
    </AlertTheme>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
});
