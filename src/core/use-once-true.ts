import { useState } from 'react';

/** True as soon as the value was true once. For content that renders when it first opens, and then stays. */
export function useOnceTrue(value: unknown): boolean {
  const [hasBeen, setHasBeen] = useState(Boolean(value));
  if (value && !hasBeen) setHasBeen(true);
  return hasBeen;
}
