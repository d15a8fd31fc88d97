import { NavigationContext, NavigationRouteContext } from 'expo-router/react-navigation';
import { createContext, useContext, useLayoutEffect, useRef } from 'react';

/** What a page is about, as its user knows it, for all that is done there. */
export const PageSubject = createContext<string | undefined>(undefined);

/** For what comes late: whether its user still has before them what it is about, and not another page, window or record. */
export function useInSight(given?: string) {
  const subject = useContext(PageSubject);
  const about = given ?? subject;
  const shown = useRef<string | null>(undefined);
  const navigation = useContext(NavigationContext);
  useLayoutEffect(() => {
    shown.current = about;
    return () => {
      shown.current = null;
    };
  }, [about]);
  return { about, isInSight: () => shown.current === about && navigation?.isFocused() !== false };
}

/** What the pages are called that were opened, also once they are closed. */
const titles = new Map<string, string>();

/** For the frame of every page. */
export function useTellTitle(title?: string) {
  const key = useContext(NavigationRouteContext)?.key;
  useLayoutEffect(() => {
    if (key && title) titles.set(key, title);
  }, [key, title]);
}

/** What the page is called on which something was begun that has no name of its own. */
export function usePageTitle() {
  const key = useContext(NavigationRouteContext)?.key;
  return () => titles.get(key ?? '') ?? 'An earlier entry';
}
