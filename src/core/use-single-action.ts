import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { dismissLastMessage } from './alerts/alert-bridge';

interface SingleActionOptions {
  /** Ignores presses after a success, until the user has left the screen and come back. */
  hold?: boolean;
}

/**
 * Runs `handler` for a press, and ignores presses while it runs. With `hold`, a handler that reports its own failure
 * returns `false`, so that the user can try again.
 */
export function useSingleAction<Args extends unknown[], Result>(
  handler: (...args: Args) => Result | Promise<Result>,
  { hold = false }: SingleActionOptions = {},
): [run: (...args: Args) => Promise<Result | undefined>, running: boolean] {
  const [action, setAction] = useState({ running: false });
  // State changes only with the next render, too late for a quick second tap.
  const isBusy = useRef(false);
  const isHeld = useRef(false);
  const visits = useRef(0);
  const navigation = useContext(NavigationContext);

  useEffect(
    () =>
      navigation?.addListener('focus', () => {
        visits.current += 1;
        isHeld.current = false;
      }),
    [navigation],
  );

  // Reset after the render, not when the handler ends: a slow phone delivers waiting taps before it renders the result.
  useLayoutEffect(() => {
    isBusy.current = action.running;
  }, [action]);

  async function run(...args: Args) {
    if (isBusy.current || isHeld.current) return undefined;
    isBusy.current = true;
    dismissLastMessage();
    setAction({ running: true });
    const visit = visits.current;
    const handled = (async () => handler(...args))();
    const result = await handled.finally(() => setAction({ running: false }));
    isHeld.current = hold && result !== false && visit === visits.current;
    return result;
  }

  return [run, action.running];
}
