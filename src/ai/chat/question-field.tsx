import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/button';
import { Chip } from '@/design/chip';
import { PageFooter } from '@/design/page-footer';
import { FormTextInput } from '@/forms/text-input';

interface QuestionFieldProps {
  label: string;
  /** What stands in it at first. */
  start?: string;
  /** Questions that a tap puts into the field. */
  ideas: string[];
  /** An answer is on its way, or the conversation is. */
  isWaiting: boolean;
  onAsk: (question: string) => void;
  /** The last question got no answer. */
  onAskAgain?: () => void;
}

/** Holds what is typed by itself: a key leaves a long conversation as it is. */
export function QuestionField({ label, start = '', ideas, isWaiting, onAsk, onAskAgain }: QuestionFieldProps) {
  const [draft, setDraft] = useState(start);
  const question = draft.trim();
  const [ask] = useSingleAction(() => {
    if (!question || isWaiting) return;
    setDraft('');
    onAsk(question);
  });
  const [askAgain] = useSingleAction(() => onAskAgain?.());
  return (
    <PageFooter>
      {ideas.length ? (
        <ScrollView horizontal showsHorizontalScrollIndicator={false} keyboardShouldPersistTaps="handled">
          <View style={styles.ideas}>
            {ideas.map((idea) => (
              <Chip key={idea} size="lg" onPress={() => setDraft(idea)}>
                {idea}
              </Chip>
            ))}
          </View>
        </ScrollView>
      ) : null}
      {onAskAgain ? (
        <AppButton mode="tonal" icon="refresh" onPress={() => void askAgain()}>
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
        <AppButton mode="contained" loading={isWaiting} onPress={() => void ask()}>
          Send
        </AppButton>
      </View>
    </PageFooter>
  );
}

const styles = StyleSheet.create({
  ideas: { flexDirection: 'row', gap: 8 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  field: { flex: 1, minWidth: 0 },
  // A long question scrolls in its field, and leaves the conversation in sight.
  text: { maxHeight: 120 },
});
