import type { NativeScrollEvent } from 'react-native';

type Place = { offset: number; left: number };
type Listener = (place?: Place) => void;

const listeners = new Set<Listener>();

/** For what floats over all pages: how far the one beneath is scrolled, or nothing when other content takes its place. */
export function followScroll(listener: Listener) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

function placeOf({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent): Place {
  return { offset: contentOffset.y, left: contentSize.height - layoutMeasurement.height - contentOffset.y };
}

/** Every page that scrolls tells how far. */
export function tellScroll(event?: { nativeEvent: NativeScrollEvent }) {
  for (const listener of listeners) listener(event && placeOf(event.nativeEvent));
}
