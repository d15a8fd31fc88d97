import { useIsInView } from '@/design/use-is-in-view';
import { useWayBackHere } from '@/design/use-way-back-here';

/** What the phone's own way back does while this page shows. Where the page doesn't need it, back leaves as ever. */
export const useWayBack = (onBack: () => void, isNeeded = true) => useWayBackHere(useIsInView() && isNeeded, onBack);
