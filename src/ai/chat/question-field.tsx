import { useState } from 'react';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/button';
import { PageFooter } from '@/design/page-footer';
import { ChoiceChips } from '@/forms/choice-chips';
import { SendField } from '@/forms/send-field';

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
        <ChoiceChips inOneRow options={ideas.map((idea) => ({ label: idea, value: idea }))} onChange={setDraft} />
      ) : null}
      {onAskAgain ? (
        <AppButton mode="tonal" icon="refresh" onPress={onAskAgain}>
          Ask again
        </AppButton>
      ) : null}
      <SendField
        label={label}
        text={draft}
        onChange={setDraft}
        isSending={isAsking}
        isShut={isShut}
        onSend={() => void ask()}
      />
    </PageFooter>
  );
}
