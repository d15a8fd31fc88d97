import { useEffect, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';
import { useIsInView } from '@/design/use-just-opened';

/** What the phone's own way back does while this page shows. */
export function useWayBack(onBack: () => void, isOwn = true) {
  const isHeld = useIsInView() && isOwn;
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!isHeld) return;
    const held = BackHandler.addEventListener('hardwareBackPress', () => {
      goBack();
      return true;
    });
    return () => held.remove();
  }, [isHeld]);
}
