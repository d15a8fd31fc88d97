import { useState } from 'react';
import { askToDiscard, askToLeaveSaving, useLeaveQuestion } from '@/old/leave-question';

/** What somebody types in place of a stored value, until that one changes. `running` gives the save that is on its way. */
export function useEdited<Value>(
  stored: Value,
  running: () => Promise<void> | undefined,
): [Value, (value: Value) => void] {
  const [edited, setEdited] = useState({ stored, value: stored });
  if (edited.stored !== stored) setEdited({ stored, value: stored });
  useLeaveQuestion(!Object.is(edited.value, stored), () => {
    const save = running();
    return save ? askToLeaveSaving(save) : askToDiscard();
  });
  return [edited.value, (value) => setEdited({ stored, value })];
}
