import { useIsInView } from '@/design/use-is-in-view';
import { useWayBackHere } from '@/design/use-way-back-here';

/** Handles Android's back button and gesture while this page is open. Back closes the page if `isNeeded` is false. */
export const useWayBack = (onBack: () => void, isNeeded = true) => useWayBackHere(useIsInView() && isNeeded, onBack);
