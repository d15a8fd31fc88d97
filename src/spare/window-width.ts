import { useWindowDimensions } from 'react-native';
import { BREAKPOINTS, type Breakpoint, MAX_CONTENT_WIDTH } from '@/design/page/widths';

const CLOSE_TO_MAX = MAX_CONTENT_WIDTH - 64;

export function useWidth(): Breakpoint {
  const { width } = useWindowDimensions();
  return (Object.keys(BREAKPOINTS) as Breakpoint[]).findLast((key) => BREAKPOINTS[key] <= width) ?? 'xs';
}

/** Compares the window's width with the greatest width of the app's content. */
export function useMaxWidth() {
  const { width } = useWindowDimensions();
  const above = width > MAX_CONTENT_WIDTH;
  const below = width < MAX_CONTENT_WIDTH;
  const exact = width === MAX_CONTENT_WIDTH;
  const close = width >= CLOSE_TO_MAX && width <= MAX_CONTENT_WIDTH;
  return { maxWidth: MAX_CONTENT_WIDTH, above, below, exact, close };
}
