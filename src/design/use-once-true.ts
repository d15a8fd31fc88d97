import { useState } from 'react';

/** True from the first time on that the value was: what opens is built when it first opens, and then stays. */
export function useOnceTrue(value: unknown): boolean {
  const [hasBeen, setHasBeen] = useState(Boolean(value));
  if (value && !hasBeen) setHasBeen(true);
  return hasBeen;
}
