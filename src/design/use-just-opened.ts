import { usePathname } from 'expo-router';
import { IsFocusedContext } from 'expo-router/build/react-navigation/core/useIsFocused';
import { use, useEffect, useState } from 'react';
import { DOUBLE_TAP_MS } from '@/core/use-hold-true';

/** True while the page is the one that shows, and where there is no navigator, as in a sheet above all pages. */
export const useIsInView = (): boolean => use(IsFocusedContext) ?? true;

/** True for a moment after the page came into view: new, shown again, or reused for another address. */
export function useJustOpened(isInView: boolean, lingerMs = DOUBLE_TAP_MS): boolean {
  const pathname = usePathname();
  const view = isInView ? pathname : null;
  const [settledView, setSettledView] = useState<string | null>(null);

  useEffect(() => {
    if (view === null) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Its moment begins when it shows, which on a slow phone is some time after it was built.
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => setSettledView(view), lingerMs);
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      setSettledView(null);
    };
  }, [view, lingerMs]);

  return view !== settledView;
}
