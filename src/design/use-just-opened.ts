import { usePathname } from 'expo-router';
import { NavigationContext } from 'expo-router/react-navigation';
import { use, useEffect, useState, useSyncExternalStore } from 'react';
import { DOUBLE_TAP_MS } from '@/core/use-linger';

/** True while the page is the one that shows, and where there is no navigator, as in a sheet above all pages. */
export function useIsInView(): boolean {
  const navigation = use(NavigationContext);
  const subscribe = (onChange: () => void) => {
    const stops = [navigation?.addListener('focus', onChange), navigation?.addListener('blur', onChange)];
    return () => {
      for (const stop of stops) stop?.();
    };
  };
  return useSyncExternalStore(subscribe, () => navigation?.isFocused() ?? true);
}

/** True for a moment after the page came into view: new, shown again, or reused for another address. */
export function useJustOpened(isInView: boolean): boolean {
  const pathname = usePathname();
  const view = isInView ? pathname : null;
  const [settledView, setSettledView] = useState<string | null>(null);

  useEffect(() => {
    if (view === null) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Its moment begins when it shows, which on a slow phone is some time after it was built.
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => setSettledView(view), DOUBLE_TAP_MS);
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      setSettledView(null);
    };
  }, [view]);

  return view !== settledView;
}
