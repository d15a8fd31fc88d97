import { useIsInView } from '@/design/use-just-opened';
import { useWayBackHere } from '@/design/use-way-back-here';

/** What the phone's own way back does while this page shows. */
export const useWayBack = (onBack: () => void, isOwn = true) => useWayBackHere(useIsInView() && isOwn, onBack);
