import type { GestureResponderEvent } from 'react-native';
import { createStrayTapCheck } from './double-tap';

const isStray = createStrayTapCheck();

/** For the view around the whole app. Makes sure that a double tap never presses two different controls. */
export const ignoresSecondTap = {
  onStartShouldSetResponderCapture: ({ nativeEvent }: GestureResponderEvent) =>
    isStray({
      atMs: nativeEvent.timestamp,
      x: nativeEvent.pageX,
      y: nativeEvent.pageY,
      target: nativeEvent.target,
    }),
};
