import { useDeferredValue } from 'react';

const FIRST_LINES = 10;

/** A long list opens with its first lines; the others follow once these stand on the screen. */
export function useFirstLines<Line>(lines: Line[]): Line[] {
  const isWhole = useDeferredValue(true, false);
  return isWhole ? lines : lines.slice(0, FIRST_LINES);
}
