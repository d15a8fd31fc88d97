import { useWindowDimensions } from 'react-native';

/** The greatest width of the app's column, in points. */
export const MAX_CONTENT_WIDTH = 767;

export const BREAKPOINTS = { xs: 0, sm: 600, md: 960, lg: 1280, xl: 1920 };
export type Breakpoint = keyof typeof BREAKPOINTS;
const KEYS = Object.keys(BREAKPOINTS) as Breakpoint[];

/** Whether the window is that wide: `('up', 'sm')`, `('down', 'md')`, `('between', 'sm', 'lg')` or `('only', 'md')`. */
export function useResponsive(query: string, key: Breakpoint, end?: Breakpoint): boolean {
  const { width } = useWindowDimensions();
  const from = BREAKPOINTS[key];
  const to = end && BREAKPOINTS[end];
  if (from === undefined) return false;
  if (query === 'up') return width >= from;
  if (query === 'down') return width <= from;
  if (query === 'between' && to !== undefined) return width >= from && width <= to;
  const next = KEYS[KEYS.indexOf(key) + 1];
  return width >= from && (!next || width < BREAKPOINTS[next]);
}
