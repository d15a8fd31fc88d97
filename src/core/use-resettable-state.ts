import { useState } from 'react';

/** A state that returns to `start` when `followed` changes. */
export function useResettableState<Value>(start: Value, followed: unknown) {
  const [held, setHeld] = useState({ value: start, followed });
  const isOutdated = held.followed !== followed;
  if (isOutdated) setHeld({ value: start, followed });
  return [isOutdated ? start : held.value, (value: Value) => setHeld({ value, followed })] as const;
}
