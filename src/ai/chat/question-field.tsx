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
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          style={styles.wide}
          contentContainerStyle={styles.ideas}
        >
          {ideas.map((idea) => (
            <Chip key={idea} size="lg" onPress={() => setDraft(idea)}>
              {idea}
            </Chip>
          ))}
        </ScrollView>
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
  // From one edge of the screen to the other.
  wide: { flexGrow: 0, marginHorizontal: -16 },
  ideas: { gap: 8, paddingHorizontal: 16 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  field: { flex: 1, minWidth: 0 },
  // A long question scrolls in its field, and leaves the conversation in sight.
  text: { maxHeight: 120 },
});
