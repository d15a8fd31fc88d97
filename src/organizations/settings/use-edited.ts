import { useState } from 'react';
import { useLeaveQuestion } from '@/pages/leave-question';

/** What somebody types in place of a stored value, until that one changes. */
export function useEdited<Value>(stored: Value): [Value, (value: Value) => void] {
  const [edited, setEdited] = useState({ stored, value: stored });
  if (edited.stored !== stored) setEdited({ stored, value: stored });
  useLeaveQuestion(!Object.is(edited.value, stored));
  return [edited.value, (value) => setEdited({ stored, value })];
}
