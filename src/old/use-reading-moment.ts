import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useLayoutEffect, useRef } from 'react';
import { startReading } from '@/old/look-again';

const NOTHING: unknown[] = [];

/**
 * For what buttons stand on, in the order of the page: once something else takes a place there, or says something else,
 * it is read before the next press. A finger on its way meant what stood there before.
 */
export function useReadingMoment(shown: readonly unknown[] = NOTHING) {
  const navigation = useContext(NavigationContext);
  const last = useRef(shown);
  useLayoutEffect(() => {
    const hasChanged = last.current.some((one, place) => place < shown.length && one !== shown[place]);
    last.current = shown;
    if (hasChanged && navigation?.isFocused() !== false) startReading();
  }, [shown, navigation]);
}
