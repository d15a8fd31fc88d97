type Tap = {
  atMs: number;
  x: number;
  y: number;
  /** The control under the finger. */
  control: unknown;
};

const DOUBLE_TAP_MS = 180;
const FINGER_SIZE = 40;

/**
 * Tells for each tap whether to ignore it. The second tap of a double tap would press something else that the first one
 * has opened, closed or moved under the finger.
 */
export function createStrayTapCheck() {
  let last: Tap | undefined;
  return (tap: Tap): boolean => {
    const isStray =
      last !== undefined &&
      tap.atMs - last.atMs < DOUBLE_TAP_MS &&
      Math.hypot(tap.x - last.x, tap.y - last.y) < FINGER_SIZE &&
      tap.control !== last.control;
    if (!isStray) last = tap;
    return isStray;
  };
}
