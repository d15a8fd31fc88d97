import type { GestureResponderEvent } from 'react-native';
import { createStrayTapCheck } from './double-tap';

/** What React keeps for each view. */
type Rendered = { return: Rendered | null; memoizedProps?: { onResponderGrant?: unknown } | null };

/**
 * Identifies the control under the finger by its press handler, which is the same on a button's icon and on its label,
 * and stays when the button renders again. An event only names the innermost view, so this reads React's own record of
 * views.
 */
function controlUnder(event: GestureResponderEvent) {
  let view: Rendered | null | undefined = (event as { _targetInst?: Rendered | null })._targetInst;
  while (view && !view.memoizedProps?.onResponderGrant) view = view.return;
  return view?.memoizedProps?.onResponderGrant;
}

const isStray = createStrayTapCheck();

/** For the view around the whole app. Makes sure that a double tap never presses two different controls. */
export const ignoresSecondTap = {
  onStartShouldSetResponderCapture(event: GestureResponderEvent) {
    const { timestamp, pageX, pageY } = event.nativeEvent;
    return isStray({ atMs: timestamp, x: pageX, y: pageY, control: controlUnder(event) });
  },
};
