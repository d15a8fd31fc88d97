import { useState } from 'react';

/**
 * The text beside a save button that tells what became of the last press: "No answer came…". It is about the values that
 * were sent, so it disappears as soon as one of them changes.
 */
export function useSaveNote<Values>(values: Values) {
  const [last, setLast] = useState<{ sent: Values; note?: string }>();
  const note = last?.sent === values ? last.note : undefined;
  /** `sent` are the values to which the note belongs. */
  const setNote = (text?: string, sent = values) => setLast({ sent, note: text });
  return [note, setNote] as const;
}
