import type { NativeScrollEvent } from 'react-native';
import { createListeners } from '@/core/listeners';

type Place = { offset: number; left: number };

const { subscribe, tell } = createListeners<[place?: Place]>();

/** Calls the listener with the scroll position of the open page, or with undefined when its content is replaced. */
export const followScroll = subscribe;

function placeOf({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent): Place {
  return { offset: contentOffset.y, left: contentSize.height - layoutMeasurement.height - contentOffset.y };
}

/** Reports the scroll position. Used by every page that scrolls. */
export function tellScroll(event?: { nativeEvent: NativeScrollEvent }) {
  tell(event && placeOf(event.nativeEvent));
}
