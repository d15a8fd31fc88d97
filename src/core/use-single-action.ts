import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useEffect, useRef, useState } from 'react';

interface SingleActionOptions {
  /** Also ignore presses after a success, until the user has left the screen and come back. */
  hold?: boolean;
}

/**
 * Runs `handler` at most once at a time: further presses do nothing from the first instant on.
 * A handler that deals with its own failure says so by giving `false`, which ends the hold as an error does.
 */
export function useSingleAction<Args extends unknown[], Result>(
  handler: (...args: Args) => Result | Promise<Result>,
  { hold = false }: SingleActionOptions = {},
): [run: (...args: Args) => Promise<Result | undefined>, running: boolean] {
  // State would change only with the next draw, too late for a quick second tap.
  const state = useRef({ busy: false, held: false, visits: 0 });
  const [running, setRunning] = useState(false);
  const navigation = useContext(NavigationContext);

  useEffect(
    () =>
      navigation?.addListener('focus', () => {
        state.current.visits += 1;
        state.current.held = false;
      }),
    [navigation],
  );

  function finish(held: boolean) {
    state.current.busy = false;
    state.current.held = held;
    setRunning(false);
  }

  async function run(...args: Args) {
    const { busy, held, visits } = state.current;
    if (busy || held) return undefined;
    state.current.busy = true;
    setRunning(true);
    let result: Result;
    try {
      result = await handler(...args);
    } catch (error) {
      finish(false);
      throw error;
    }
    finish(hold && result !== false && state.current.visits === visits);
    return result;
  }

  return [run, running];
}
