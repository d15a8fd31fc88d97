type Tap = {
  atMs: number;
  x: number;
  y: number;
  /** The control beneath the finger. */
  target: unknown;
};

const DOUBLE_TAP_MS = 200;
const FINGER_SIZE = 40;

/**
 * Says of each tap whether to ignore it: as the second half of a double tap it falls on what the first half has opened, closed
 * or brought beneath the finger.
 */
export function createStrayTapCheck() {
  let last: Tap | undefined;
  return (tap: Tap): boolean => {
    const first = last;
    last = tap;
    return (
      first !== undefined &&
      tap.atMs - first.atMs < DOUBLE_TAP_MS &&
      Math.hypot(tap.x - first.x, tap.y - first.y) < FINGER_SIZE &&
      tap.target !== first.target
    );
  };
}
