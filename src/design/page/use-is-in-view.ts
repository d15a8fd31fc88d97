import { NavigationContext } from 'expo-router/react-navigation';
import { use, useEffect, useRef, useSyncExternalStore } from 'react';

/** Whether this page is the open one. Always true outside a navigator, as in a sheet above all pages. */
export function useIsInView(): boolean {
  const navigation = use(NavigationContext);
  const subscribe = (onChange: () => void) => {
    const stops = (['focus', 'blur'] as const).map((event) => navigation?.addListener(event, onChange));
    return () => {
      for (const stop of stops) stop?.();
    };
  };
  return useSyncExternalStore(subscribe, () => navigation?.isFocused() ?? true);
}

/** Returns a function that tells whether the user sees a window of this page now, for use after an `await`. */
export function useInViewNow(isOpen: boolean) {
  const isInView = useIsInView() && isOpen;
  const latest = useRef(isInView);
  useEffect(() => {
    latest.current = isInView;
    return () => {
      latest.current = false;
    };
  }, [isInView]);
  return () => latest.current;
}
