import type { NativeScrollEvent } from 'react-native';
import { createListeners } from '@/core/listeners';

type Place = { offset: number; left: number };

const { subscribe, tell } = createListeners<[place?: Place]>();

/** For what floats over all pages: how far the one beneath is scrolled, or nothing when other content takes its place. */
export const followScroll = subscribe;

function placeOf({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent): Place {
  return { offset: contentOffset.y, left: contentSize.height - layoutMeasurement.height - contentOffset.y };
}

/** Every page that scrolls tells how far. */
export function tellScroll(event?: { nativeEvent: NativeScrollEvent }) {
  tell(event && placeOf(event.nativeEvent));
}
