import { useCloseOnBack } from '@/design/use-close-on-back';
import { useIsInView } from '@/design/use-is-in-view';

/** Handles Android's back button and gesture while this page is open. Back closes the page if `isNeeded` is false. */
export const useWayBack = (onBack: () => void, isNeeded = true) => useCloseOnBack(useIsInView() && isNeeded, onBack);
