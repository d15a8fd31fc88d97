let session = new AbortController();

/**
 * Aborts when the user signs out, and cancels their calls. A call of the last user must not change the next session.
 */
export const getSessionSignal = () => session.signal;

/** Called when the user signs out, just before the session is removed from the device. */
export function leaveSession() {
  session.abort();
  session = new AbortController();
}

let hold: Promise<void> | null = null;

/** Makes all calls wait until the returned function is called. */
export function holdCalls(): () => void {
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  hold = held;
  return () => {
    if (hold === held) hold = null;
    release();
  };
}

/** Resolves when calls may go out; null if they may now. */
export const untilCallsMayGo = () => hold;
