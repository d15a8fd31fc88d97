import { createContext, use, useEffect, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';

type Leave = () => void;

/** The open elements of a window, the last one on top. Android reports "back" only to the window. */
export const OpenInWindowContext = createContext<Set<Leave> | null>(null);

/**
 * While `isOpen` is true, Android's back button and gesture close this element, before they leave the page or the
 * window.
 */
export function useCloseOnBack(isOpen: boolean, close: Leave) {
  const openInWindow = use(OpenInWindowContext);
  const leave = useEffectEvent(close);
  useEffect(() => {
    if (!isOpen) return;
    const closeFirst = () => {
      leave();
      return true;
    };
    if (!openInWindow) {
      const held = BackHandler.addEventListener('hardwareBackPress', closeFirst);
      return () => held.remove();
    }
    openInWindow.add(closeFirst);
    return () => void openInWindow.delete(closeFirst);
  }, [isOpen, openInWindow]);
}
