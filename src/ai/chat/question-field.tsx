import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/button';
import { PageFooter } from '@/design/page-footer';
import { FormTextInput } from '@/forms/text-input';
import { ChipTab } from '@/pos/till/chip-tab';

interface QuestionFieldProps {
  label: string;
  /** What stands in it at first. */
  start?: string;
  /** Questions that a tap puts into the field. */
  ideas: string[];
  /** An answer is on its way. */
  isAsking: boolean;
  /** The conversation is not there yet. */
  isShut: boolean;
  onAsk: (question: string) => void;
  /** The last question got no answer. */
  onAskAgain?: () => void;
}

/** Holds what is typed by itself: a key leaves a long conversation as it is. */
export function QuestionField({ label, start = '', ideas, isAsking, isShut, onAsk, onAskAgain }: QuestionFieldProps) {
  const [draft, setDraft] = useState(start);
  const question = draft.trim();
  const [ask] = useSingleAction(() => {
    if (!question || isAsking) return;
    setDraft('');
    onAsk(question);
  });
  return (
    <PageFooter>
      {ideas.length ? (
        <ChipTab options={ideas.map((idea) => ({ label: idea, value: idea }))} onSelect={setDraft} />
      ) : null}
      {onAskAgain ? (
        <AppButton mode="tonal" icon="refresh" onPress={onAskAgain}>
          Ask again
        </AppButton>
      ) : null}
      <View style={styles.row}>
        <View style={styles.field}>
          <FormTextInput
            accessibilityLabel={label}
            placeholder={label}
            multiline
            value={draft}
            onChangeText={setDraft}
            style={styles.text}
          />
        </View>
        <AppButton mode="contained" loading={isAsking} disabled={isShut} onPress={() => void ask()}>
          Send
        </AppButton>
      </View>
    </PageFooter>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  field: { flex: 1, minWidth: 0 },
  // A long question scrolls in its field, and leaves the conversation in sight.
  text: { maxHeight: 120 },
});
