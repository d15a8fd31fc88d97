import { useIsInView } from '@/design/page/use-is-in-view';
import { useCloseOnBack } from '@/design/windows/use-close-on-back';

/** Handles Android's back button and gesture while this page is open. Back closes the page if `isNeeded` is false. */
export const useWayBack = (onBack: () => void, isNeeded = true) => useCloseOnBack(useIsInView() && isNeeded, onBack);
