import { useState } from 'react';
import { PageFooter } from '@/design/page/page-footer';
import { ChoiceChips } from '@/forms/choice-chips';
import { SendField } from '@/forms/send-field';

interface QuestionFieldProps {
  label: string;
  start: string;
  /** Questions that a tap puts into the field. */
  ideas: string[];
  isSending: boolean;
  onAsk: (question: string) => void;
}

/** Has the typed text in its own state, so that typing does not redraw the conversation. */
export function QuestionField({ label, start, ideas, isSending, onAsk }: QuestionFieldProps) {
  const [draft, setDraft] = useState(start);
  const question = draft.trim();
  const ask = () => {
    if (!question || isSending) return;
    setDraft('');
    onAsk(question);
  };
  return (
    <PageFooter>
      {ideas.length ? (
        <ChoiceChips inOneRow options={ideas.map((idea) => ({ label: idea, value: idea }))} onChange={setDraft} />
      ) : null}
      <SendField label={label} text={draft} onChange={setDraft} isSending={isSending} isShut={false} onSend={ask} />
    </PageFooter>
  );
}
