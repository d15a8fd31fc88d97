/*
 * Answers questions about the window's width, against named breakpoints or the column's maximum.
 * The hooks read the width anew on each render, so a resized window gives new answers.
 */
import { useWindowDimensions } from 'react-native';

/** The app's column is never wider than this, however wide the window. */
export const MAX_CONTENT_WIDTH = 767;
const CLOSE_TO_MAX = MAX_CONTENT_WIDTH - 64;

/**
 * Must stay in ascending order: the code below takes the following key as the upper end and
 * searches from the last one.
 */
const BREAKPOINTS = { xs: 0, sm: 600, md: 960, lg: 1280, xl: 1920 };
export type Breakpoint = keyof typeof BREAKPOINTS;
const KEYS = Object.keys(BREAKPOINTS) as Breakpoint[];

export function useResponsive(query: string, key: Breakpoint, end?: Breakpoint): boolean {
  const { width } = useWindowDimensions();
  const from = BREAKPOINTS[key];
  const to = end && BREAKPOINTS[end];
  if (from === undefined) return false;
  if (query === 'up') return width >= from;
  // Includes the breakpoint itself, so at 600 both `up` and `down` hold for `sm`.
  if (query === 'down') return width <= from;
  if (query === 'between' && to !== undefined) return width >= from && width <= to;
  // Any other query, also `between` without an end, means this range alone: `sm` holds from 600 to
  // below 960, and `xl` has no upper end.
  const next = KEYS[KEYS.indexOf(key) + 1];
  return width >= from && (!next || width < BREAKPOINTS[next]);
}

export function useWidth(): Breakpoint {
  const { width } = useWindowDimensions();
  return KEYS.findLast((key) => BREAKPOINTS[key] <= width) ?? 'xs';
}

export function useMaxWidth() {
  const { width } = useWindowDimensions();
  const above = width > MAX_CONTENT_WIDTH;
  const below = width < MAX_CONTENT_WIDTH;
  const exact = width === MAX_CONTENT_WIDTH;
  // From 703 to 767, both included.
  const close = width >= CLOSE_TO_MAX && width <= MAX_CONTENT_WIDTH;
  return { maxWidth: MAX_CONTENT_WIDTH, above, below, exact, close };
}
