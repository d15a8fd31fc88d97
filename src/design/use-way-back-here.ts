import { createContext, use, useEffect, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';

type Leave = () => void;

/** What is open within a window, the last on top: Android tells only the window itself of its back key. */
export const OpenInWindowContext = createContext<Set<Leave> | null>(null);

/** While something is open, the phone's own way back closes that, before it leaves the page or the window beneath. */
export function useWayBackHere(isOpen: boolean, close: Leave) {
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
